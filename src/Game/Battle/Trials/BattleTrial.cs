using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Time;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Battle.Trials;

/// <summary>Which battle is tried out. What is left out is that of a player who has just learned the game.</summary>
public sealed record TrialSetup
{
    public int Seed { get; init; } = 1;

    public PlayerKind Player { get; init; }

    /// <summary>Both counted from 1.</summary>
    public int Act { get; init; } = 1;
    public int Wave { get; init; } = 2;

    /// <summary>Arena points: they choose the opponent's deck.</summary>
    public int Points { get; init; }

    /// <summary>Of the player's cards. His castle has grown as far as is usual by then.</summary>
    public int Level { get; init; } = 1;

    /// <summary>Epic and legendary cards lag behind, as they do for somebody who has to find them.</summary>
    public bool RareCardsLag { get; init; }

    /// <summary>Cards by the name of their file; empty for the deck that everyone begins with.</summary>
    public IReadOnlyList<string> Deck { get; init; } = [];

    /// <summary>The folder of the content, if it is not the usual one.</summary>
    public string? Content { get; init; }

    /// <summary>See <see cref="Setup.Profile"/>.</summary>
    public string? Profile { get; init; }
}

/// <summary>
/// A whole battle in a game of its own, without a window and as fast as the computer can: a <see cref="TrialPlayer"/>
/// plays in the player's place. The same setup gives the same battle everywhere.
/// </summary>
public sealed class BattleTrial : IDisposable
{
    /// <summary>Seconds after which a battle counts as one that never ends.</summary>
    const float TooLong = 900;

    readonly Context? own;
    readonly GameState state;
    readonly TimeManager time;
    readonly GameSystems systems;
    readonly BattleController controller;
    readonly TrialPlayer? player;
    readonly CardHand hand;
    readonly Filter castles;

    /// <param name="game">One that runs already and shows the battle; its seed counts.</param>
    public BattleTrial(TrialSetup setup, Context? game = null)
    {
        var start = new Setup { Seed = setup.Seed, Profile = setup.Profile };
        if (game == null)
            own = new(setup.Content == null ? start : start with { Content = setup.Content });
        try
        {
            Templates.Know(typeof(BattleTrial).Assembly);
            var core = DInjector.CreateCompositionRoot("core").Needed();
            foreach (var file in BalanceFile.All)
                core.Add(file.Model, file.Load());
            var data = new DataSet("config", "blueprints");
            _ = new ConfigsProvider(data);
            DI.Add(new PoolManager(), "core");
            var appEvents = new AppEvents();
            time = new(new ChronometerFeature(new(), appEvents), appEvents, new());
            state = new();
            state.Init();
            CatchUp(setup);
            DI.Add<IArenaPoints>(new Points(setup.Points), "core");
            _ = new ShoppingManager(state);
            _ = new MetaCurrencyManager();
            _ = new MetaUpgradeManager(state);
            _ = new HeroesManager(state);
            _ = new CommonConditionManager(state);
            _ = new BuildingsManager(state);
            _ = new WatchPosts(state);
            var deck = Deck(setup, data);
            systems = new(new Dictionary<Type, object> { [typeof(ITimeManager)] = time });
            controller = Templates.Build<BattleController>("views/battle/Battle");
            controller.Init();
            controller.Manager.StartBattle(setup.Act - 1);
            state.BattleState.CreateStorylineBattle(setup.Act - 1, setup.Wave - 1, deck);
            controller.Enter();
            castles = systems.World.Filter([typeof(CastleTag), typeof(Health)]);
            hand = new(state.BattleState.PlayerArmy.Needed());
            player = TrialPlayer.Of(setup.Player, systems.World, state.BattleState, time);
            DI.Add<IBonusContainer>(new BonusPick(player), "core");
            Loop.At(FrameStep.Update, Tick);
        }
        catch
        {
            own?.Dispose();
            throw;
        }
    }

    public World World => systems.World;
    public BattleState State => state.BattleState;

    /// <summary>Seconds of the battle.</summary>
    public float Time { get; private set; }

    public BattleResult Result => State.BattleInfo.Needed().BattleResult.Value;

    /// <summary>Fights to the end.</summary>
    public BattleResult Run()
    {
        while (Result == BattleResult.None)
        {
            if (Time > TooLong)
                throw new TimeoutException($"The battle is not decided after {TooLong} s.");
            Loop.Frame();
        }
        return Result;
    }

    public void Dispose()
    {
        systems.Dispose();
        own?.Dispose();
    }

    void Tick()
    {
        time.Tick(Loop.Scaled.Delta);
        // nobody plays before they stand
        if (castles.Count > 0)
            player?.Tick(hand);
        systems.Tick();
        Time += Loop.Step;
    }

    /// <summary>Makes the state that of a player who has won all the waves before.</summary>
    void CatchUp(TrialSetup setup)
    {
        var storyline = state.ActivitiesState.Storyline;
        var acts = storyline.Locations;
        Need(setup.Act, acts.Length, "act");
        Need(setup.Wave, acts[setup.Act - 1].Data.Waves.Count, "wave");
        storyline.LastPassedLocation = setup.Act - 2;
        storyline.SetLocationState(setup.Act - 1, setup.Wave - 1);
        storyline.BattleCount = acts.Take(setup.Act - 1).Sum(act => act.Data.Waves.Count) + setup.Wave - 1;
        if (storyline.BattleCount > 0)
            state.TutorialState.Complete();
        var (iron, luck, finesse) = (
            setup.Level < 3 ? 1 : setup.Level + 1,
            Math.Min((setup.Level + 2) / 2, 5),
            Math.Clamp((setup.Level - 2) / 2, 1, 3)
        );
        // what a closed group holds has no effect, whatever its level
        foreach (var category in state.MetaState.CategoriesInfo.Categories.Values)
            category.SetLevel(
                setup.Level switch
                {
                    < 3 => 0,
                    < 8 => 1,
                    _ => 2,
                }
            );
        Raise(setup.Level - 1, UnitPropertyKeys.health, UnitPropertyKeys.damage);
        Raise(iron, UnitPropertyKeys.rewardUnitBattle);
        Raise(luck, UnitPropertyKeys.luckChance, UnitPropertyKeys.luckCooldown);
        Raise(
            finesse,
            UnitPropertyKeys.criticalChance,
            UnitPropertyKeys.criticalMultiplier,
            UnitPropertyKeys.regeneration
        );
    }

    void Raise(int level, params UnitPropertyKey[] keys)
    {
        foreach (var key in keys)
            state.MetaState.PropertiesInfo.GetProperty(key)?.SetLevel(level);
    }

    static void Need(int number, int last, string what)
    {
        if (number < 1 || number > last)
            throw new ArgumentException($"There is no {what} {number}, only 1 to {last}.");
    }

    List<string> Deck(TrialSetup setup, DataSet data)
    {
        var heroes = DI.Need<HeroesManager>();
        heroes.SetStartHeroes();
        var deck =
            setup.Deck.Count == 0
                ? state.SlotsState.HeroesSlots.ConvertAll(s => s.Key)
                : setup.Deck.Select(name => Find(name, data)).ToList();
        foreach (var card in deck)
        {
            var level = setup.RareCardsLag ? Lagging(card, setup.Level) : setup.Level;
            Need(
                level,
                state.HeroesState.GetUpgradeData(card)?.StatsUpgradeData.FlatStatChanges[^1].Level ?? 1,
                "level"
            );
            state.HeroesState.SetHeroLevel(card, level);
        }
        return deck;
    }

    static int Lagging(string card, int level) =>
        DI.Need<CardsConfig>().Cards.Find(c => c.Key == card)?.Rarity switch
        {
            RaritySlot.Epic => Math.Max(1, level * 6 / 10),
            RaritySlot.Legendary => Math.Max(1, level * 4 / 10),
            _ => level,
        };

    static string Find(string name, DataSet data) =>
        data.Get<UnitBlueprintData>($"units/{name}")?.Id
        ?? throw new ArgumentException($"There is no card \"{name}\" in content/blueprints/units.");

    /// <summary>The player needs no time for it.</summary>
    sealed class BonusPick(TrialPlayer? player) : IBonusContainer
    {
        public bool CanShowBonus => player != null;

        public void ShowBonus(IReadOnlyList<RewardBonus> rewardBonus, World world)
        {
            if (rewardBonus.Count > 0 && player?.ChooseBonus(rewardBonus) is { } choice)
                world.CreateEntity(EntityType.Battle).Set(new BonusReward(choice));
        }
    }

    sealed class Points(int points) : IArenaPoints
    {
        public int GetPlayerPoints() => points;
    }
}
