using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>Founding, editing and disbanding a clan, and what everybody may know of it.</summary>
sealed class ClanRegister : ClanSubject
{
    public const int MostMembers = 25;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan/create"] = Create,
            ["clan/clan/update"] = Update,
            ["clan/clan/delete"] = Delete,
            ["clan/clan/view"] = View,
            ["clan/clan/get-clans"] = query => new JsonObject
            {
                ["clans"] = Tell(query.Ids("ids"), Of<ClanTops>().Rank(), query.Language),
            },
            ["clan/clan/get-players-clans"] = TellClansOfPlayers,
        };

    /// <summary>In this order and without their members. Unknown ones are left out.</summary>
    public JsonArray Tell(IEnumerable<long> ids, Ranking ranking, string language) =>
        [
            .. Store.Read(
                """
                select c.id, title, description, size, is_public, score, created, requirement, country, tag, is_deleted, icon
                from json_each($1) as asked cross join clans as c on c.id = asked.value order by asked.key
                """,
                row => new JsonObject
                {
                    ["id"] = row.GetInt64(0),
                    ["title"] = row.GetString(1),
                    ["description"] = row.IsDBNull(2)
                        ? Rules.Line(language, "clans", row.GetInt64(0) - 1)
                        : row.GetString(2),
                    ["amount_users"] = row.GetInt64(3),
                    ["max_users"] = MostMembers,
                    ["is_public"] = row.GetInt64(4),
                    ["score"] = row.GetInt64(5),
                    ["place"] = ranking.Place(row.GetInt64(0)),
                    ["old_place"] = ranking.PlaceYesterday(row.GetInt64(0)),
                    ["local_place"] = ranking.LocalPlace(row.GetInt64(0)),
                    ["created"] = row.GetInt64(6),
                    ["join_requirement"] = row.GetInt64(7),
                    ["country"] = row.GetString(8),
                    ["tag"] = row.GetString(9),
                    ["is_deleted"] = row.GetInt64(10),
                    ["icon"] = JsonNode.Parse(row.GetString(11)),
                },
                JsonSerializer.Serialize(ids)
            ),
        ];

    public void Add(long id, ClanCard card, long created) =>
        Store.Write(
            """
            insert into clans (title, searched, description, is_public, icon, country, requirement, id, tag, created)
            values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10)
            """,
            [.. card.Values, id, TagOf(id), created]
        );

    /// <summary>Its row stays, since chats and old contests name it.</summary>
    public void Disband(Caller admin)
    {
        foreach (var id in Store.Read("select player from members where clan = $1", r => r.GetInt64(0), admin.Clan))
            Of<Membership>().Remove(id, admin.Clan, Standing.Disbanded, by: admin.Id);
        Store.Write("update clans set is_deleted = 1 where id = $1", admin.Clan);
    }

    JsonObject Create(Query query)
    {
        var founder = ByPlayer(query, "clan[player_id]");
        var id = Store.Number("select max(id) + 1 from clans");
        if (founder.Role != Role.Stranger)
            throw new RefusedException(Refusal.NotAllowed, "He has a clan.");
        if (id >= Contest.MostClans)
            throw new RefusedException(Refusal.NotAllowed, "There is no room for another clan.");
        Add(id, ClanCard.Read(query, Setup.PlainName), Now);
        Of<Membership>().Add(new(founder.Id, id, Role.Administrator), query.Amount("player[score]"), Now);
        Store.Write("update clans set moved = created where id = $1", id);
        return TellWhole(id, query);
    }

    JsonObject Update(Query query)
    {
        var clan = query.Number("clan[id]");
        ByPlayer(query, "admin_id", "clan[id]", "admin_id").In(clan).AtLeast(Role.Moderator);
        Store.Write(
            """
            update clans set title = $1, searched = $2, description = coalesce($3, description), is_public = $4,
                icon = $5, country = $6, requirement = $7 where id = $8
            """,
            [.. ClanCard.Read(query, Setup.PlainName).Values, clan]
        );
        return new() { ["successful"] = true, ["updated_clan"] = TellWhole(clan, query) };
    }

    JsonObject Delete(Query query)
    {
        var caller = ByPlayer(query, "admin_id", "admin_id", "clan_id");
        Disband(caller.In(query.Number("clan_id")).AtLeast(Role.Administrator));
        return Yes();
    }

    JsonObject View(Query query)
    {
        query.CheckKeyTextFirst(query["id"]);
        var clan = query.Number("id");
        if (Store.Number("select count(*) from members where clan = $1 and not is_figure", clan) > 0)
            Of<Troupe>().CatchUp(clan);
        return new() { ["clan"] = TellWhole(clan, query), ["badges"] = Of<Badges>().Tell(clan) };
    }

    JsonObject TellWhole(long id, Query query)
    {
        if (Tell([id], Of<ClanTops>().Rank(), query.Language) is not [JsonObject clan] list)
            throw new RefusedException(Refusal.Invalid, "There is no such clan.");
        list.Clear();
        clan["clan_members"] = new JsonArray([.. Of<Members>().Tell(id).Select(member => member.Record)]);
        clan["perks"] = Of<Perks>().Tell(id);
        return clan;
    }

    JsonObject TellClansOfPlayers(Query query)
    {
        var rows = Store.Read(
            """
            select player, c.id, title, icon from json_each($1) as asked
            cross join members on player = asked.value cross join clans as c on c.id = clan where role > 0
            """,
            row =>
                (Player: row.GetInt64(0), Clan: (Id: row.GetInt64(1), Title: row.GetString(2), Icon: row.GetString(3))),
            JsonSerializer.Serialize(query.Ids("ids"))
        );
        var (clans, relations) = (new JsonArray(), new JsonObject());
        foreach (var clan in rows.GroupBy(row => row.Clan, row => row.Player))
        {
            foreach (var player in clan)
                relations[TextOf(player)] = clans.Count;
            clans.Add(
                new JsonObject
                {
                    ["clan_id"] = clan.Key.Id,
                    ["title"] = clan.Key.Title,
                    ["icon"] = JsonNode.Parse(clan.Key.Icon),
                }
            );
        }
        return new() { ["clans"] = clans, ["relations"] = relations };
    }

    /// <summary>Five letters. The factor has no divisor in common with 26, so no two ids get the same.</summary>
    static string TagOf(long id)
    {
        var (tag, rest) = ("", id * 7_654_321);
        for (; tag.Length < 5; rest /= 26)
            tag += (char)('A' + rest % 26);
        return tag;
    }
}

/// <summary>What the founder of a clan chooses.</summary>
/// <param name="Description">Null keeps the old one; a clan that never had one shows the troupe's notice.</param>
/// <param name="Icon">As JSON text.</param>
sealed record ClanCard(string Title, string? Description, bool IsPublic, string Icon, string Country, long Requirement)
{
    public object?[] Values => [Title, Title.ToUpperInvariant(), Description, IsPublic, Icon, Country, Requirement];

    public static ClanCard Read(Query query, Func<string, string> plainName) =>
        new(
            query.Typed("clan[title]", 3, 25, title => plainName(title.Replace('\n', ' '))),
            query.Has("clan[id]") && !query.Has("clan[description]") ? null : query.Typed("clan[description]", 0, 255),
            query["clan[is_public]"] == "1",
            ReadIcon(query.Typed("clan[icon]", 2, 64)),
            query["clan[country]"] == "" ? "unk" : query.Country("clan[country]"),
            query.Amount("clan[join_requirement]")
        );

    /// <summary>It goes into the answers to others, so only its two numbers are kept.</summary>
    static string ReadIcon(string text)
    {
        try
        {
            var icon = JsonSerializer.Deserialize<Dictionary<string, int>>(text) ?? [];
            return $$"""{"t":{{icon.GetValueOrDefault("t")}},"id":{{icon.GetValueOrDefault("id")}}}""";
        }
        catch (JsonException)
        {
            throw new RefusedException(Refusal.Invalid, "clan[icon] is no icon.");
        }
    }
}
