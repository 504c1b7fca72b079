using Vendral.Game.Arena;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.BattlePass;

namespace Vendral.Game.Seasonal;

/// <summary>
/// The game's side of the passes: an act that is won starts a regular one, the season fills the time between them, and
/// wins give points.
/// </summary>
public sealed class Passes
{
    readonly BattlePassFeature? feature = VNGC.Features.BattlePass();
    readonly MainConfig config = DI.Need<MainConfig>();
    readonly GameState state;

    public Passes(GameState state)
    {
        this.state = state;
        // a battle that the program did not outlive is lost
        state.LiveState.PassBattle = 0;
        var looks = DI.Need<IConfigsProvider>().GetConfig<BattlePassViewConfig>().Needed();
        foreach (var pass in All)
            pass.MainViewConfig = looks.BattlePassContainerList.Find(look => look.BattlePassId == pass.Id);
        DI.Need<ShoppingManager>()
            .Sell(
                feature?.BattlePassShopItemList ?? [],
                (item, secondsLeft) =>
                    Get(item.Id).MarkPurchased(long.TryParse(secondsLeft, out var left) ? left : null)
            );
    }

    /// <summary>The one that the main menu leads to: an ended pass with a reward left, or else the first that runs.</summary>
    public IBattlePassInstance? Present =>
        All.FirstOrDefault(pass => !pass.IsBattlePassStarted && pass.GetWaitingRewards().Count > 0)
        ?? All.FirstOrDefault(pass => pass.IsBattlePassStarted);

    /// <summary>Of all passes: the page of each leads to the others.</summary>
    public int WaitingRewards => All.Sum(pass => pass.GetWaitingRewards().Count);

    IEnumerable<IBattlePassInstance> All => feature?.BattlePassInstances.Values ?? [];
    int LastPassedLocation => state.ActivitiesState.Storyline.LastPassedLocation;

    public IBattlePassInstance Get(int id) => (feature?.GetBattlePassInstance(id)).Needed();

    /// <summary>
    /// When no pass has anything to offer, starts one. Those of acts that were won without starting theirs, as in an older
    /// save, come first, one after another.
    /// </summary>
    public void Advance()
    {
        if (LiveEvents.IsLooking || LastPassedLocation < 0)
            return;
        // its page would close as soon as it opens
        if (Present is SeasonBattlePassInstance { IsWithoutLastChance: true } season)
            season.Finish();
        if (Present != null)
            return;
        var next =
            TriggeredBy(location => location <= LastPassedLocation).FirstOrDefault(pass => !pass.WasEverStarted)
            ?? All.OfType<SeasonBattlePassInstance>().FirstOrDefault();
        if (next == null)
            return;
        next.TriggerBattlePass();
        state.LiveState.ForceSave();
    }

    /// <summary>A pass runs once, also where a code has taken the storyline back.</summary>
    public void LocationPassed(int locationIndex)
    {
        foreach (var pass in TriggeredBy(location => location == locationIndex).Where(pass => !pass.WasEverStarted))
            pass.TriggerBattlePass();
    }

    /// <summary>The next battle of the storyline, which then also counts for this season.</summary>
    public async Task StartBattle(int seasonId)
    {
        var noted = state.LiveState.PassBattle;
        state.LiveState.PassBattle = seasonId;
        if (await DI.Need<ArenaManager>().StartBattle(isFree: true) is { Success: false })
            state.LiveState.PassBattle = noted;
    }

    /// <summary>Whoever calls saves the battle's result in the same frame.</summary>
    public void BattleEnded(bool isWin)
    {
        var season = feature?.GetBattlePassInstance(state.LiveState.PassBattle) as SeasonBattlePassInstance;
        state.LiveState.PassBattle = 0;
        if (!isWin)
            return;
        season?.AddWinBattle();
        foreach (var pass in All.Where(pass => pass.IsBattlePassStarted))
            pass.AddPoints(pass == season ? config.BattlePassSeasonWinPoints : config.BattlePassWinPoints);
    }

    IEnumerable<IBattlePassInstance> TriggeredBy(Func<int, bool> isLocation) =>
        config
            .BattlePassTriggers.Where(trigger => isLocation(trigger.TriggerLocationIndex))
            .Select(trigger => feature?.GetBattlePassInstance(trigger.BattlePassId))
            .OfType<IBattlePassInstance>();
}
