using Vendral.Desktop.Tours;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Seasonal;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features.BattlePass;
using Vendral.GameCore.Features.Quests;
using Vendral.GameCore.Features.Roulette;
using QuestsState = Vendral.Game.Quests.QuestsState;

namespace Vendral.Desktop.Tests.Players;

/// <summary>What the player could take now but for the chests that he won, each by a name that it keeps over a restart.</summary>
static class WaitingRewards
{
    public static HashSet<string> Now => [.. OfGame(), .. OfFeatures()];

    static IEnumerable<string> OfGame()
    {
        foreach (var quest in Visit.Get<QuestsState>().AllQuests().Where(quest => quest.IsAvailableTakeRewards))
            yield return $"quest {quest.Id}, phase {quest.GetLastPhase.Value.Level}";
        foreach (var gift in Visit.Get<GameState>().ShopState.FreeInfo.ActiveRewards.Values)
            if (!gift.IsTakeReward)
                yield return $"gift {gift.Id}";
        var chests = Visit.Get<ChestsManager>();
        if (chests.GetFreeChestRemainingTime() < 0)
            yield return "free chest";
        if (chests.IsExtraWinChestDue)
            yield return "chest for wins";
    }

    static IEnumerable<string> OfFeatures()
    {
        foreach (var pass in VNGC.Features.BattlePass()?.BattlePassInstances.Values ?? [])
        foreach (var reward in pass.GetWaitingRewards())
            yield return $"pass {pass.Id}, {reward}";
        var calendar = Visit.Get<LiveEvents>().Calendar;
        if (calendar.GetCount() > 0)
            yield return $"day {calendar.Day}";
        foreach (var chest in VNGC.Features.Roulette()?.ReadyChests.Index() ?? [])
            yield return $"carousel's chest {chest.Index}";
        if (VNGC.Features.Quests() is not { } programme)
            yield break;
        foreach (var block in programme.QuestsBlocks)
        {
            for (var quest = 0; quest < block.RewardsCount; quest++)
                yield return $"programme {block.Id}, {quest}";
            if (programme.CanTakeChestReward(block.QuestBlockChest))
                yield return $"programme {block.Id}, chest";
        }
    }
}
