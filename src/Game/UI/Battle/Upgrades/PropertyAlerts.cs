using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>Explains things one card at a time. A tap on a card shows the next, one on the last closes it.</summary>
public abstract class PropertyAlert : WindowCanvas
{
    readonly UIButton cardButton = null!;
    readonly AddressableSpriteView icon = null!;
    readonly Label titleText = null!;
    readonly Label descText = null!;
    Queue<Card> cards = [];

    protected static UnitPropertiesConfig Config =>
        DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();

    public override async Task Init()
    {
        await base.Init();
        cards = new(ReadCards());
        window.Node.Active = TryShowNext();
        cardButton.OnClick.Where(_ => !TryShowNext()).Subscribe(_ => GoBack()).AddTo(disp);
    }

    /// <summary>Opened with nothing to explain, it goes again.</summary>
    protected override void Update()
    {
        if (!window.Node.Active && router.CurrentRout.Value == this)
            base.GoBack();
    }

    public override void GoBack()
    {
        if (!DI.Need<TutorialController>().IsActive)
            base.GoBack();
    }

    protected abstract IEnumerable<Card> ReadCards();

    bool TryShowNext()
    {
        if (!cards.TryDequeue(out var card))
            return false;
        titleText.Localize(card.NameKey ?? "");
        descText.Localize(card.DescriptionKey ?? "");
        icon.SetSprite(card.Icon);
        return true;
    }

    protected sealed record Card(string? NameKey, string? DescriptionKey, AddressableSprite? Icon);
}

public sealed class UnitPropertyAlert : PropertyAlert
{
    protected override IEnumerable<Card> ReadCards() =>
        from item in router
            .GetRoutArgData<UnitPropertyAlertData>(RoutArgKeys.Alerts.UnitPropertyAlert.unitPropertyKey)
            .Needed()
            .UnitPropertyItems
        let view = Config.GetProperty(item.Key)
        where view != null
        select new Card(view.NameKey, view.DescriptionKey, view.Icon);
}

/// <summary>Explains the groups that categories open at some level; beyond their levels, the nearest group.</summary>
public sealed class CategoryPropertyAlert : PropertyAlert
{
    protected override IEnumerable<Card> ReadCards() =>
        from item in router
            .GetRoutArgData<PropertyCategoryAlertData>(RoutArgKeys.Alerts.PropertyCategoryAlert.categoryKey)
            .Needed()
            .CategoryPropertyItems
        let groups = Config.GetCategory(item.Key)?.Groups
        where groups is { Count: > 0 }
        let shown = groups[Math.Clamp(item.Level, 0, groups.Count - 1)]
        select new Card(
            shown.Name,
            shown.Description,
            shown.Properties.Select(Config.GetProperty).FirstOrDefault()?.Icon
        );
}

public sealed record PropertyCategoryAlertData(
    IReadOnlyList<(UnitPropertyCategoryKey Key, int Level)> CategoryPropertyItems
);
