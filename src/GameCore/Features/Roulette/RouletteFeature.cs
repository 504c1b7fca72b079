using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.GameCore.Features.Roulette;

/// <summary>
/// A wheel of rewards that runs in seasons. A spin is first bought and then made, and both steps are saved; chests open
/// after so many spins. The game starts the seasons and pays, through its <see cref="IRouletteAdapter"/>.
/// </summary>
public sealed class RouletteFeature(RouletteFeatureConfig featureConfig)
    : SaveableFeature<RouletteState>(FeatureDependencyType.Roulette, "rltt", "Roulette Feature")
{
    /// <summary>Stands in for a season that the parameters do not know. It never ends, and shows no chests.</summary>
    public const string DefaultSeason = "default";

    ChronometerFeature chronometer = null!;
    CoreDefaultsFeature core = null!;
    IRouletteAdapter? adapter;
    bool isPaying;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
            FeatureDependencyType.Chronometer,
        ];

    public RouletteConfig Config { get; private set; } = new();
    public RouletteViewConfig ViewConfig => featureConfig.RouletteViewConfig;
    public IRouletteAdapter Adapter => adapter.Needed();
    public string Season => State.Id;
    public bool IsDefaultSeason => Season == DefaultSeason;

    /// <summary>Null before the first season, and for one that has left the parameters.</summary>
    public RouletteElementConfig? CurrentElementConfig => Find(Season);

    /// <summary>The cells of the season that the game knows, in the order of the file.</summary>
    public IReadOnlyList<RouletteRewardsConfig> Items => CurrentElementConfig?.Rewards.FindAll(IsKnown) ?? [];

    public long SecondsToEnd => State.EndTimestamp - chronometer.TotalTime - State.SubstractedSeconds;
    public bool IsActive => CurrentElementConfig is { Rewards.Count: > 0 } && (SecondsToEnd > 0 || IsDefaultSeason);

    /// <summary>The next spin is the free one.</summary>
    public bool IsTutorialDue => !Adapter.ShownTutorial() && Items.Any(item => item.TutorialReward);

    /// <summary>What the spin that waits was paid with.</summary>
    public RouletteRewardSource SpinSource => State.SpinSource;

    /// <summary>Reached and not yet taken.</summary>
    public List<ProgressChestElementConfig> ReadyChests =>
        Config.ProgressChestConfigs.FindAll(chest => chest.SpinCount <= State.SpinCount && !IsTakenChest(chest.Id));

    /// <summary>Once the save is read.</summary>
    public void Initialize(IRouletteAdapter adapter)
    {
        this.adapter = adapter;
        if (CurrentElementConfig is { } season)
            State.EndTimestamp = Deadline.Within(State.EndTimestamp, chronometer.TotalTime, season.Duration);
    }

    /// <summary>Begins a season from nothing, unless it is the one that runs.</summary>
    /// <param name="secondsToEnd">-1 for the season's own length.</param>
    public void TriggerRoulette(string id, long secondsToEnd)
    {
        var isRunning = Season == id && SecondsToEnd > 0 && CurrentElementConfig != null;
        if (isRunning || (Find(id) ?? Find(DefaultSeason)) is not { } season)
            return;
        var length = secondsToEnd == -1 ? season.Duration : secondsToEnd;
        State = new() { Id = season.Id, EndTimestamp = chronometer.TotalTime + length };
    }

    /// <summary>Pays for the next spin. Only one is paid for at a time, and none while another waits.</summary>
    public async Task<AsyncResult> BuySpin(RouletteRewardSource source)
    {
        if (isPaying || State.BoughtSpin || !IsActive || Items.Count == 0)
            return AsyncResult.Failure(CrystalPayment.AlreadyPaying, "No spin is on sale now.");
        var season = CurrentElementConfig.Needed();
        isPaying = true;
        try
        {
            if (source != RouletteRewardSource.Crystals || Config.OnlyByTickets)
                return Deliver(
                    source == RouletteRewardSource.Tutorial && IsTutorialDue
                        || source == RouletteRewardSource.Tickets && Adapter.TakeTickets(season.TicketRollPrice)
                );
            using var payment = await CrystalPayment.Prepare(core.GameAdapter.Needed(), season.HardRollPrice, this);
            return payment.IsReserved ? Deliver(payment.Spend(PlaceOfSpendResources.Roulette)) : payment.Result;
        }
        finally
        {
            isPaying = false;
        }

        AsyncResult Deliver(bool isPaid)
        {
            if (!isPaid)
                return AsyncResult.Failure(-1, "The spin was not paid.");
            BoughtSpin(source);
            return default;
        }
    }

    public bool CheckBoughtSpin() => State.BoughtSpin;

    public void BoughtSpin(RouletteRewardSource source) => (State.BoughtSpin, State.SpinSource) = (true, source);

    /// <summary>Makes the bought spin: grants, counts and answers its cell, which a wheel then only has to find.</summary>
    public RouletteRewardsConfig? Spin()
    {
        if (!State.BoughtSpin || GetItem() is not { } item)
            return null;
        Adapter.TakeReward(RewardOf(item), State.SpinCount, State.SpinSource);
        Adapter.SetShownTutorial();
        (State.BoughtSpin, State.SpinSource) = (false, RouletteRewardSource.None);
        State.SpinCount++;
        return item;
    }

    /// <summary>Draws a cell. Null without a season.</summary>
    public RouletteRewardsConfig? GetItem()
    {
        var items = Items;
        return items.Count == 0 ? null
            : IsTutorialDue ? items.First(item => item.TutorialReward)
            : items[RouletteDraw.Pick([.. items.Select(RewardOf)], Config.ProbabilityConfigs, Rng.Looks)];
    }

    /// <summary>What a cell shows and gives now.</summary>
    public RouletteReward RewardOf(RewardChoice<RouletteReward> choice) =>
        choice.Choose(Adapter.CanTakeMainReward(choice.MainReward.Needed())) ?? choice.MainReward.Needed();

    public int GetSpinCount() => State.SpinCount;

    public bool IsTakenChest(int chestId) => State.TakenChests.Contains(chestId);

    public List<RouletteChestRewardConfig> RewardsOfChest(int chestId) =>
        CurrentElementConfig?.ChestRewards.Find(chest => chest.Id == chestId)?.Rewards.FindAll(IsKnown) ?? [];

    /// <summary>Grants what is in the <see cref="ReadyChests"/>, once.</summary>
    public void TakeChestsRewards()
    {
        foreach (var chest in ReadyChests)
        {
            State.TakenChests.Add(chest.Id);
            foreach (var choice in RewardsOfChest(chest.Id))
                Adapter.TakeReward(RewardOf(choice), State.SpinCount, RouletteRewardSource.Chest);
        }
    }

    /// <summary>The end comes so much sooner, in place of what was set before.</summary>
    public void SubstractSeconds(long seconds) => State.SubstractedSeconds = seconds;

    /// <param name="patch">A whole file of parameters.</param>
    public void ApplyConfigurationPatch(JsonObject patch) => Config = RemoteParameters.Read<RouletteConfig>(patch);

    protected override Task<AsyncResult> InitProcess(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        Config = featureStorage.LoadParams<RouletteConfig>(featureConfig.ParamsFileName);
        if (Config.ElementConfigs.Count == 0)
            Config = RemoteParameters.ReadShipped<RouletteConfig>(featureConfig.ParamsFileName);
        if (Config.ElementConfigs.Count == 0)
            return Task.FromResult(AsyncResult.Failure(-1, "There is no carousel."));
        core = featureStorage.Need<CoreDefaultsFeature>();
        chronometer = featureStorage.Need<ChronometerFeature>();
        return base.InitProcess(initOptions, featureStorage);
    }

    public override void SaveNotFound() => State = new();

    bool IsKnown(RewardChoice<RouletteReward> choice) =>
        choice.MainReward is { } main
        && Adapter.Knows(main)
        && (choice.AlternativeReward is not { } other || Adapter.Knows(other));

    RouletteElementConfig? Find(string id) => Config.ElementConfigs.Find(season => season.Id == id);
}

public static class RouletteFeatureExtensions
{
    public static RouletteFeature? Roulette(this IFeatureStorage features) => features.GetFeature<RouletteFeature>();
}
