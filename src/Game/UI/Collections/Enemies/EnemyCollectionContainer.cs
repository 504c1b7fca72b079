using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections.Enemies;

/// <summary>The portraits of the known enemies of one race, of which one is chosen.</summary>
public sealed class EnemyCollectionContainer : Component
{
    readonly Node collectionItemTemplate = null!;
    readonly Node availableContent = null!;
    readonly Node nobody = null!;
    readonly List<EnemyCollectionItem> items = [];
    readonly Subject<KnownEnemy?> onClickEnemy = new();
    EnemyCollectionItem? selected;

    /// <summary>Another one was chosen, by a tap or as the first of his race; null where nobody of it is known.</summary>
    public Observable<KnownEnemy?> OnClickEnemy => onClickEnemy;

    /// <summary>Who was chosen stays so where the filter lets him.</summary>
    /// <param name="race"><see cref="RaceType.None"/> shows all.</param>
    public void UpdateFilter(RaceType race)
    {
        items.ForEach(item => item.Node.Destroy());
        items.Clear();
        foreach (var enemy in DI.Need<GameState>().ActivitiesState.Storyline.GetKnownEnemies())
        {
            if (race != RaceType.None && UnitsFactorsConfig.Of(enemy.Key).RaceType != race)
                continue;
            var item = collectionItemTemplate.Copy(availableContent).Need<EnemyCollectionItem>();
            item.Init(enemy);
            item.Own(item.OnClick.Subscribe(_ => OnItemClicked(item)));
            items.Add(item);
        }
        nobody.Active = items.Count == 0;
        if ((items.Find(item => item.Enemy.Key == selected?.Enemy.Key) ?? items.FirstOrDefault()) is { } chosen)
            OnItemClicked(chosen);
        else
            onClickEnemy.OnNext(null);
    }

    void OnItemClicked(EnemyCollectionItem tapped)
    {
        if (tapped == selected)
            return;
        selected = tapped;
        items.ForEach(item => item.SetState(item == tapped));
        onClickEnemy.OnNext(tapped.Enemy);
    }
}

public sealed class EnemyCollectionItem : UIButton
{
    readonly CardView card = null!;
    readonly Label title = null!;
    readonly Node backgroundSelected = null!;
    readonly Node newIdentificator = null!;

    public KnownEnemy Enemy { get; private set; } = null!;

    public void Init(KnownEnemy enemy)
    {
        (Enemy, Node.Name, newIdentificator.Active) = (enemy, enemy.Key, enemy.IsNew);
        var face = HeroCard.Find(enemy.Key).Needed();
        card.Show(face, showsMana: false);
        title.Localize(face.Description.TitleKey.Needed());
    }

    public void SetState(bool isSelected) => backgroundSelected.Active = isSelected;
}
