using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.BattlePass.Views;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Game.UI.Debug;

// Tools that give the player what he would have to earn.

/// <summary>Passes the acts up to one, counted from 0. It never leads back.</summary>
public sealed class DebugLocationContainer : DebugControl
{
    readonly Field inputField = null!;
    readonly Button button = null!;

    protected override void Init() => inputField.Text = $"{State.ActivitiesState.Storyline.Locations.Length - 1}";

    protected override void Created() =>
        Try(button, inputField, index => State.ActivitiesState.Storyline.SetPassedLocation(index, isCode: false));
}

/// <summary>Puts a chest that is ready to open into a free place.</summary>
public sealed class DebugChestsContainer : DebugControl
{
    readonly Choice dropdown = null!;
    readonly Button getButton = null!;

    static List<int> Tiers => [.. DI.Need<ChestsConfig>().Chests.Select(chest => chest.Tier)];

    protected override void Init() => Offer(dropdown, Tiers.Select(tier => $"id:{tier}"));

    protected override void Created() =>
        Try(getButton, () => DI.Need<ChestsManager>().AddChest(Tiers[dropdown.Value], ChestStatus.Opened));
}

public sealed class DebugHeroesContainer : DebugControl
{
    readonly Choice dropdown = null!;
    readonly Button button = null!;

    static List<CardsData> Heroes => State.HeroesState.HeroesAvailable;

    protected override void Init() => Offer(dropdown, Heroes.Select(hero => hero.Name));

    protected override void Created() =>
        Do(button, () => DI.Need<HeroesManager>().OpenHero(Heroes[dropdown.Value].Key));
}

/// <summary>Sets the level of a castle's property, and hands out cards.</summary>
public sealed class DebugUpgradesContainer : DebugControl
{
    const int Cards = 100;

    readonly Choice dropdown = null!;
    readonly Field inputField = null!;
    readonly Button button = null!;
    readonly Button cardsButton = null!;
    readonly Button allHeroesButton = null!;

    static IReadOnlyList<UnitPropertyView> Properties =>
        DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed().UnitProperties;

    protected override void Init() => Offer(dropdown, Properties.Select(view => VNGC.Localization.Get(view.NameKey)));

    protected override void Created()
    {
        Try(button, inputField, ApplyLevel);
        Do(cardsButton, ReceiveCards);
        Do(allHeroesButton, OpenAllHeroes);
    }

    bool ApplyLevel(int level)
    {
        var property = State.MetaState.PropertiesInfo.GetProperty(new(Properties[dropdown.Value].Id));
        property?.SetLevel(level);
        return property != null;
    }

    static void ReceiveCards()
    {
        foreach (var tower in State.BuildingsState.BuildingsOpen.ToList())
            DI.Need<BuildingsManager>().AddCards(tower.Key, Cards);
        foreach (var hero in State.HeroesState.HeroesOpen.ToList())
            DI.Need<HeroesManager>().AddCards(hero.Key, Cards);
    }

    static void OpenAllHeroes()
    {
        State.HeroesState.HeroesAvailable.ForEach(hero => DI.Need<HeroesManager>().OpenHero(hero.Key));
        State.BuildingsState.BuildingsAvailable.ForEach(tower => DI.Need<BuildingsManager>().OpenBuilding(tower.Key));
    }
}

/// <summary>Begins a pass, unless it runs, and shows it.</summary>
public sealed class DebugBattlePassController : DebugControl
{
    readonly Field battlePassId = null!;
    readonly Button openBattlePassButton = null!;

    static BattlePassFeature? Passes => VNGC.Features.GetFeature<BattlePassFeature>();

    protected override void Init() => battlePassId.Text = $"{Passes?.BattlePassInstances.Keys.FirstOrDefault()}";

    protected override void Created() => Try(openBattlePassButton, battlePassId, Open);

    static bool Open(int id)
    {
        if (Passes?.BattlePassInstances.GetValueOrDefault(id) is not { } pass)
            return false;
        pass.TriggerBattlePass();
        var options = new BattlePassFragmentOptions { BattlePassInstance = pass };
        VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.OpenFragment(CoreFragmentKind.BattlePass, options);
        return true;
    }
}
