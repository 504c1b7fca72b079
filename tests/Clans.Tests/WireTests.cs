using System.Text.Json.Nodes;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Tests;

public sealed class WireTests
{
    [Fact]
    public void A_clan_that_is_read_again_keeps_its_members_objects_and_what_the_answer_lacks()
    {
        var clan = new Clan(
            Parse(
                """
                {"id":7,"title":"Tin Stars","icon":{"t":0,"id":3},"clan_members":[
                  {"player_id":"1","clan_id":7,"role":1,"score":5,"battle_id":9},{"player_id":"2","clan_id":7,"role":0,"score":8}]}
                """
            )
        );
        var (first, told) = (clan.GetUser("1"), 0);
        clan.OnJoinRequestsCountChanged += () => told++;
        Assert.Equal((1, "1"), (clan.JoinRequests, clan.Users[1].Id));

        clan.FromJson(
            Parse("""{"clan_members":[{"player_id":"1","role":2}]}"""),
            Parse("""[{"badge_id":"a","level":0},{"badge_id":"b","level":2}]""")
        );

        Assert.Same(first, Assert.Single(clan.Users));
        Assert.Equal((ClanRole.Moderator, 5, -1), (first!.Role, first.Score, first.BattleId));
        Assert.Equal(("7", "Tin Stars", "b"), (clan.Id, clan.Title, clan.Badges.Single().Id));
        Assert.Equal((0, 1), (clan.JoinRequests, told));
    }

    [Fact]
    public void Standings_keep_a_clans_newer_score_and_put_the_older_of_two_equal_ones_first()
    {
        var battle = new Battle(
            Parse(
                """{"id":"7","start_date":100,"end_date":200,"clans":[{"id":1,"score":5,"time_upd":9},{"id":2,"score":9}]}"""
            )
        );

        Assert.False(battle.FromJson(Parse("""{"id":8}""")));
        Assert.True(
            battle.FromJson(
                Parse(
                    """
                    {"id":7,"start_date":100,"end_date":300,"clans":[
                      {"id":3,"score":5,"time_upd":10},{"id":1,"score":3,"time_upd":8},{"id":4,"score":6}]}
                    """
                )
            )
        );

        Assert.Equal(["4", "1", "3"], battle.ClansData.Select(clan => clan.Id));
        Assert.Equal((2, 0), (battle.PlaceOf("1"), battle.PlaceOf("2")));
        Assert.Equal((true, false), (battle.IsOnProcess(300), battle.IsOnProcess(301)));
    }

    [Theory]
    [InlineData(1120, true)]
    [InlineData(1121, false)]
    [InlineData(900, false)]
    public void A_loaded_clan_is_fresh_for_two_minutes_of_a_clock_that_goes_forward(long now, bool isValid)
    {
        var clan = new Clan("7");
        Assert.False(clan.IsValid(now));
        clan.Apply(1000);
        Assert.Equal(isValid, clan.IsValid(now));
    }

    [Theory]
    [InlineData("""{"state":0,"clan_user":{"player_id":"1"}}""", UserStatus.InClan, null)]
    [InlineData("""{"state":1,"clan_title":"Bog Choir","kicked_by":"2"}""", UserStatus.Kicked, "2")]
    [InlineData("""{"state":2,"clan_title":"Bog Choir","kicked_by":"2"}""", UserStatus.Left, null)]
    [InlineData("""{"state":0}""", null, null)]
    [InlineData("""{"nonsense":true}""", null, null)]
    public void Nonsense_is_no_membership(string answer, UserStatus? status, string? kicker)
    {
        var read = ClanUserAnswer.Read(Parse(answer));
        Assert.Equal((status, kicker), (read?.Status, read?.KickerId));
    }

    [Theory]
    [InlineData("""{"message":"Hi"}""", false, false)]
    [InlineData("""{"mentioned_message_id":0}""", false, true)]
    [InlineData("""{"mentioned_message_id":4,"mentioned_message":"Ho","mentioned_player_id":"2"}""", true, false)]
    public void A_message_knows_whether_it_answers_another(string info, bool isAnswer, bool isDeleted)
    {
        var item = new ClanChatFeedItem(Parse($$"""{"type":311,"info":{{info}}}"""));
        Assert.Equal((isAnswer, isDeleted), (item.IsAnswerMessage, item.IsAnswerMessageDeleted));
    }

    static JsonNode Parse(string text) => JsonNode.Parse(text)!;
}
