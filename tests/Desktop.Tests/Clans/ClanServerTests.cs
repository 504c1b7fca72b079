using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.Desktop.Tours;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Desktop.Tests.Clans;

public sealed class ClanServerTests
{
    [Fact]
    public void The_game_understands_its_server_and_hears_the_troupe_in_its_own_language()
    {
        using var visit = new Visit();
        visit.OpenHub();
        visit.JoinClan();
        var core = ClanCore.Current;
        var ann = visit.AddPlayer("Ann");

        Assert.Equal(
            ("Tin Stars", 16, ClanRole.Member),
            (core.State.Clan?.Title, core.State.Clan?.Amount, core.State.Role)
        );
        Assert.EndsWith("Played by the house troupe.", core.State.Clan?.Description);
        Assert.Contains(Visit.Nickname, Newest());
        VNGC.Features.Need<LocalizationFeature>().CurrentLanguageCode = "ru";
        Assert.Matches("[а-я]", Newest());
        ann.Join("1");
        ann.Say("Good evening");
        Assert.Contains(Chat(), item => item.PlayerId == ann.Id && item.Info.Message == "Good evening");
        Assert.Equal(12, Await(core.GetTimeTop(1, "weekly", null)).Items.Count);
        Assert.Equal(20, Await(core.GetGlobalTimeline(1)).FeedItems.Count);
        Assert.NotEmpty(Await(core.GetRecommendedClans()).Items);
        string[] players = [core.Game.PlayerId, visit.AddPlayer("Bob").Id];
        var clans = Await(core.Connection.GetClanShortDataByPlayerIds(players));
        Assert.Equal(["Tin Stars", null], players.Select(id => clans.GetClanDataByPlayerId(id)?.Title));
        Assert.Equal(players, Await(core.Connection.GetUserPerksInfo(players)).Select(player => player.PlayerId));
        Assert.Equal(["Красные Перья", "Tin Stars"], Await(core.Connection.GetClans(["3", "1"])).Select(c => c.Title));
        Assert.Empty(visit.Errors);

        string Newest() => Chat().First().Info.Message;
        IEnumerable<ClanChatFeedItem> Chat() => Await(core.GetTimeline(1, [])).FeedItems.OfType<ClanChatFeedItem>();
        T Await<T>(Task<AsyncResult<T>> request)
            where T : class
        {
            visit.Stage.Until(() => request.IsCompleted);
            return request.Result.Result.Needed();
        }
    }
}
