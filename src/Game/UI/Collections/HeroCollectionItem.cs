using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections;

/// <summary>A card with what the player has made of it: level, cards towards the next, and a sign when it can rise.</summary>
public sealed class HeroCollectionItem : Component
{
    const string levelLocalizationKey = "LEVEL_CUSTOM";
    const float PulseTime = 2;
    const float PulseScale = 1.2f;
    const float FaintShine = .3f;

    readonly UIButton button = null!;
    readonly CardView card = null!;
    readonly Label level = null!;
    readonly CardProgress progress = null!;
    readonly Node lockIcon = null!;
    readonly Node selectedIcon = null!;

    /// <summary>Seen while it can rise.</summary>
    readonly Panel shine = null!;
    readonly Node upgradeTierIcon = null!;

    readonly LazyInject<HeroesManager> heroesManager = new();
    readonly LazyInject<MetaCurrencyManager> currencyManager = new();

    public HeroCard Card { get; private set; } = null!;
    public string Key => Card.Key;

    /// <summary>Null while the player does not own it.</summary>
    public HeroSaveData? Hero => heroesManager.Value.GetSaveData(Key);

    /// <summary>The deck holds it as often as it may.</summary>
    public bool IsSelected { get; private set; }

    public UIButton Button => button;
    public Observable<HeroCollectionItem> OnClicked => button.OnClick.Select(_ => this);

    /// <param name="isSlot">It lies in the deck, where a mark that says so tells nothing.</param>
    public void Init(HeroCard heroCard, bool isSlot = false)
    {
        if (Card == null)
        {
            Own(heroesManager.Value.OnUpdateHero.Where(key => key == Key).Subscribe(_ => UpdateView()));
            Own(currencyManager.Value.OnCurrencyUpdated.Subscribe(_ => UpdateView()));
        }
        Card = heroCard;
        IsSelected = !isSlot && heroesManager.Value.CheckUnitsInSlots(Key);
        card.Show(heroCard, Hero != null);
        UpdateView();
    }

    void UpdateView()
    {
        var hero = Hero;
        level.Node.Active = progress.Node.Active = hero != null;
        (lockIcon.Active, selectedIcon.Active) = (hero == null, IsSelected);
        shine.Node.Active = upgradeTierIcon.Active = hero != null && heroesManager.Value.CanUpgrade(hero);
        Tween.Stop(this);
        if (hero == null)
            return;
        level.Localize(levelLocalizationKey, data: $"{hero.Level}");
        progress.Show(hero, heroesManager.Value);
        if (upgradeTierIcon.Active)
            Tween.To(this, () => 0, Pulse, 1, PulseTime).Ease(Ease.Linear).Loop(-1, Loops.Back).On(Loop.Real);
    }

    void Pulse(float share)
    {
        shine.Colour = shine.Colour with { A = float.Lerp(FaintShine, 1, share) };
        upgradeTierIcon.Scale = new(float.Lerp(1, PulseScale, share));
    }
}
