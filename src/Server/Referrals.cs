/*
 * Plays out invitations by the clock: asking for the link stores a beginning, and five figures
 * from the rivals table arrive at fixed times after it. Only the beginning and the claimed rewards
 * are stored; FriendsOf works out the rest on each call, and the other handlers filter its list by
 * the present time. GiveLink must therefore come first, as the list is empty without a row.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>A player's link for his friends. No person can follow it, so five figures of the house troupe do.</summary>
sealed class Referrals : Subject
{
    const string Link = "https://vendral.example/invite/";
    /// <summary>
    /// Each takes one bit of "taken", by its place in the order.
    /// </summary>
    const int Friends = 5;
    const int FirstWait = 10 * Minute;
    const int Pause = Day;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["referral/player/get-link"] = GiveLink,
            ["referral/player/get-reward-list"] = TellFriends,
            ["referral/player/take-reward-for-list"] = TakeReward,
        };

    public override Step[] Steps => [new(8, CreateTable)];

    JsonObject GiveLink(Query query)
    {
        var id = Known(query);
        // Only the first request starts the clock; a later one keeps both the beginning and the
        // rewards already taken.
        Store.Write("insert or ignore into invitations (player, begun) values ($1, $2)", id, Now);
        return new() { ["link"] = Link + Arena.TextOf(id) };
    }

    /// <summary>The next one to come has clicked the link half way through the wait for it.</summary>
    JsonObject TellFriends(Query query)
    {
        query.CheckKey(query["player_id"]);
        var friends = FriendsOf(Known(query));
        // The waits do not overlap, so at most one friend is listed as having clicked.
        var clicks = friends
            .Where(friend => friend.Clicked <= Now && Now < friend.Installed)
            .Select(friend => new JsonObject { ["click_timestamp"] = friend.Clicked });
        return new()
        {
            ["rewarded_list"] = new JsonArray([.. friends.Where(friend => friend.Installed <= Now).Select(Tell)]),
            ["clicked_list"] = new JsonArray([.. clicks]),
        };
    }

    /// <summary>A claim that comes again is answered as it was, for the game may not have heard that.</summary>
    JsonObject TakeReward(Query query)
    {
        query.CheckKey(query["ids[0]"] + query["player_id"]);
        var id = Known(query);
        // An unknown id, or a friend still to come, gives an empty list, which is answered with a
        // count of 0 and not refused.
        var taken = FriendsOf(id).FindAll(friend => friend.Installation == query["ids[0]"] && friend.Installed <= Now);
        // Setting a bit twice changes nothing, so a repeated claim does no harm: for friend 2, 1
        // becomes 1 | 4 = 5 and stays 5.
        foreach (var friend in taken)
            Store.Write("update invitations set taken = taken | (1 << $2) where player = $1", id, friend.Number);
        return new()
        {
            ["reward_count"] = taken.Count,
            ["rewards"] = new JsonArray([.. taken.Select(friend => Tell(friend with { IsTaken = true }))]),
            ["out_key"] = query.SignKeyFirst($"{query.CheckWord}{query["player_id"]}{taken.Count}"),
        };
    }

    /// <summary>Also those still to come; none before he has asked for his link.</summary>
    List<Friend> FriendsOf(long id)
    {
        if (
            Store.Read(
                "select begun, taken from invitations where player = $1",
                r => (r.GetInt64(0), r.GetInt64(1)),
                id
            )
            is not [var (begun, taken)]
        )
            return [];
        // The choice is not stored, while the bits and installation ids refer to places in it.
        // Chance must keep giving the same order for a player, or rewards would pass to other
        // figures.
        return
        [
            .. Store
                .Read("select id from rivals", row => row.GetInt64(0))
                .OrderBy(figure => Rivals.Chance(figure, id))
                .Take(Friends)
                .Select(
                    (figure, i) =>
                    {
                        // Friend 0 installs 10 minutes after the beginning and friend 1 a day
                        // after that; they clicked 5 minutes and 12 hours earlier.
                        var installed = begun + FirstWait + i * Pause;
                        var clicked = installed - (i == 0 ? FirstWait : Pause) / 2;
                        // The installation id counts from 1 and the bit from 0: with "taken" at 5,
                        // the first and third friends are rewarded.
                        return new Friend(i, figure, $"{id}-{i + 1}", clicked, installed, (taken >> i & 1) == 1);
                    }
                ),
        ];
    }

    long Known(Query query)
    {
        var id = query.Player("player_id");
        // Called only for its refusal of ids that are unknown or made up; the key itself is not
        // needed.
        Players.KeyOf(Store, id);
        return id;
    }

    static JsonObject Tell(Friend friend) =>
        new()
        {
            ["installer_id"] = Arena.TextOf(friend.Figure),
            ["install_timestamp"] = friend.Installed,
            ["installation_id"] = friend.Installation,
            ["status"] = friend.IsTaken,
        };

    /// <summary>"taken" has a bit for each friend.</summary>
    void CreateTable() =>
        Store.Write(
            "create table invitations (player integer primary key, begun integer not null, taken integer not null default 0)"
        );

    sealed record Friend(int Number, long Figure, string Installation, long Clicked, long Installed, bool IsTaken);
}
