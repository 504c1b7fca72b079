/*
 * Moves players and figures through the stages of a clan: asking, joining, rising, falling,
 * leaving and being kicked. The table members holds one's present clan and role, applicants
 * included, and former_members the last clan he lost; Add and Remove keep the two in step. Join
 * and BringVisitor both go through Knock, which lets the newcomer in or leaves him waiting, and
 * TryAccept later turns one who waits into a member. Both ways in end in Welcome. Happenings
 * supplies what the clan's figures do by themselves over an interval, for the troupe to catch up
 * on.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>How a player stands to his clan, or to the last one that he had.</summary>
enum Standing
{
    /// <summary>
    /// The numbers follow from the order, 0 for InClan to 4 for Disbanded. They are stored in
    /// former_members and sent to the game as state, so a new value belongs at the end.
    /// </summary>
    InClan,
    Kicked,
    Left,
    NoClan,
    Disbanded,
}

/// <summary>Coming into a clan, rising in it and going.</summary>
sealed class Membership : ClanSubject
{
    /// <summary>
    /// Counted from the clan's creation, so that a clan just founded by a player soon gets its
    /// first visitor.
    /// </summary>
    const int FirstVisitor = 2 * Minute;
    const int VisitorPause = 2 * Hour;
    /// <summary>
    /// With so many applicants waiting, no further visitor comes until the leader has dealt with
    /// some.
    /// </summary>
    const int MostWaiting = 10;

    /// <summary>After which a clan of the troupe takes who has asked.</summary>
    const int ThinkingTime = 2 * Minute;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["clan/clan-user/join-clan"] = Join,
            ["clan/clan-user/leave-clan"] = Leave,
            ["clan/clan-user/kick-user"] = Kick,
            ["clan/clan-user/promote-user"] = Promote,
            ["clan/clan-user/demote-user"] = Demote,
        };

    /// <summary>
    /// Without a row in members the answer carries the id alone. An applicant is found with the
    /// clan he asks, so having a clan here does not yet mean being a member.
    /// </summary>
    public Caller Find(long id) =>
        Store
            .Read(
                "select clan, role from members where player = $1",
                row => new Caller(id, row.GetInt64(0), (Role)row.GetInt32(1)),
                id
            )
            .SingleOrDefault(new Caller(id));

    /// <summary>Before any command of his: the clan moves on to this moment, and he takes part in what runs.</summary>
    public Caller Admit(long id)
    {
        if (Find(id) is not { Clan: > 0 and var clan })
            return new(id);
        // Catching up may accept him or change the clan otherwise, so his row is read again below
        // before his role is relied on.
        Of<Troupe>().CatchUp(clan);
        Store.Write("update members set online = $2 where player = $1 and online != $2", id, Now);
        var caller = Find(id);
        // An applicant is admitted too, but takes no part in a battle.
        if (caller.IsMember)
            Of<ClanBattles>().Enter(caller);
        return caller;
    }

    /// <summary>A figure is there when it acts; a player says so with any command.</summary>
    public void See(long figure, long time) =>
        Store.Write("update members set online = max(online, $2) where player = $1 and is_figure", figure, time);

    public void Add(Caller who, long score, long time)
    {
        // The row is built from the one in players, so an unknown id adds nothing. read_to starts
        // at the newest id of the whole feed, which makes all earlier talk count as read. The
        // former clan is forgotten as soon as he merely asks at a new one.
        Store.Write(
            """
            delete from former_members where player = $1;
            insert into members (player, clan, role, score, joined, online, is_figure, read_to)
            select id, $2, $3, iif(key = '', score, $4), $5, $5, key = '', (select coalesce(max(id), 0) from feed)
            from players where id = $1
            """,
            who.Id,
            who.Clan,
            (int)who.Role,
            score,
            time
        );
    }

    public void Remove(long id, long clan, Standing standing, long by = 0)
    {
        // Replacing keeps a single former clan per player: after a second clan the first no longer
        // remembers him, and BringVisitor may choose him for it again.
        Store.Write(
            "delete from members where player = $1; insert or replace into former_members values ($1, $2, $3, $4)",
            id,
            (int)standing,
            clan,
            by
        );
        // An application still standing in the chat would offer somebody who no longer waits.
        Of<Feed>().DropApplication(id);
        Of<ClanBattles>().Withdraw(id);
    }

    /// <summary>Figures take the players who ask, and come to the clan that a player leads.</summary>
    public override IEnumerable<Happening> Happenings(Interval interval)
    {
        // No leader in the interval means that a player leads the clan, so figures come as
        // visitors; otherwise its leader decides on the applicants.
        if (interval.Leader is not { } leader)
            return interval
                .Every(
                    VisitorPause,
                    Store.Number("select created from clans where id = $1", interval.Clan) + FirstVisitor
                )
                .Select(time => new Happening(time, () => BringVisitor(interval, time)));
        // Who asked at 12:00 is taken at 12:02, even if the clan catches up at 15:00. An applicant
        // turned away because the clan was full keeps his row and is tried again in a later
        // interval, then at its start, since no happening may lie before From.
        return Store.Read(
            "select player, joined + $2 from members where clan = $1 and role = 0 and joined + $2 <= $3",
            row =>
            {
                var (applicant, time) = (row.GetInt64(0), Math.Max(row.GetInt64(1), interval.From));
                return new Happening(time, () => TryAccept(new(applicant, interval.Clan), leader, time));
            },
            interval.Clan,
            ThinkingTime,
            interval.To
        );
    }

    JsonObject Join(Query query)
    {
        var caller = ByPlayer(query, "player_id", "player_id", "clan_id");
        var (clan, score) = (query.Number("clan_id"), query.Amount("score"));
        // This also stops an applicant, so nobody can wait at two clans at once; he must leave the
        // first.
        if (caller.Role != Role.Stranger)
            throw new RefusedException(Refusal.NotAllowed, "He has a clan.");
        if (
            Store.Number(
                "select count(*) from clans where id = $1 and not is_deleted and requirement <= $2",
                clan,
                score
            ) == 0
        )
            throw new RefusedException(Refusal.CannotJoin, "The clan is gone, or asks for a higher score.");
        // Visitors and acceptances that are due may take the last places, so the clan is brought
        // up to now before its size is checked.
        Of<Troupe>().CatchUp(clan);
        if (IsFull(clan))
            throw new RefusedException(Refusal.CannotJoin, "The clan is full.");
        Knock(caller.Id, clan, score, Now);
        return Yes();
    }

    /// <summary>A public clan lets him in; before any other he waits. Answers whether he is in.</summary>
    bool Knock(long id, long clan, long score, long time)
    {
        var isPublic = Store.Number("select is_public from clans where id = $1", clan) == 1;
        Add(new(id, clan, isPublic ? Role.Member : Role.Applicant), score, time);
        // Letting him in is told to the chat with all that follows an arrival. A mere application
        // is posted only under Rules.Extras; without them he still waits, unseen in the chat.
        if (isPublic)
            Welcome(new(clan, ItemType.Joined, id, time));
        else if (Rules.Extras)
            Of<Feed>().Post(new(clan, ItemType.Application, id, time));
        return isPublic;
    }

    /// <summary>
    /// Answers false for a full clan and leaves the applicant waiting. The caller decides what that
    /// means: Promote refuses the command, a happening lets it pass.
    /// </summary>
    bool TryAccept(Caller applicant, long by, long time)
    {
        if (IsFull(applicant.Clan))
            return false;
        // Until now joined held the time of asking; from here it is the time of acceptance.
        // read_to moves up too, so what was said while he waited is not new to him.
        Store.Write(
            "update members set role = 1, joined = $2, read_to = (select coalesce(max(id), 0) from feed) where player = $1",
            applicant.Id,
            time
        );
        Of<Feed>().DropApplication(applicant.Id);
        Welcome(new(applicant.Clan, ItemType.Accepted, applicant.Id, time) { Info = By(by) });
        return true;
    }

    void Welcome(FeedItem arrival)
    {
        // Posted before the greeting, so that whatever is said to the newcomer gets a higher id
        // and stands after his arrival.
        Of<Feed>().Post(arrival);
        Of<ClanChat>().Greet(arrival.Clan, arrival.Player, arrival.Time);
        Of<ClanBattles>().EnterFigures(arrival.Clan, arrival.Time);
        Of<Badges>().Review(arrival.Clan, arrival.Time);
    }

    /// <summary>One that has no clan, is good enough for this one and was not sent away by it.</summary>
    void BringVisitor(Interval interval, long time)
    {
        var clan = interval.Clan;
        if (
            IsFull(clan)
            || Store.Number("select count(*) from members where clan = $1 and role = 0", clan) >= MostWaiting
        )
            return;
        // Read once per interval and shared by its visits. A home below 100 counts as 100: a clan
        // that requires 100 is open to all of them, while one that requires 150 needs a home of
        // 150.
        interval.Visitors ??= Store.Read(
            """
            select id from rivals where max(100, home) >= (select requirement from clans where id = $1)
                and not exists (select 1 from members where player = id)
                and not exists (select 1 from former_members where player = id and clan = $1) order by id
            """,
            row => row.GetInt64(0),
            clan
        );
        if (interval.Visitors is [])
            return;
        var visitor = Troupe.Pick(interval.Visitors, clan, time);
        // The list is not read again within the interval, so without this the same figure could be
        // picked twice.
        interval.Visitors.Remove(visitor);
        // Only in a public clan is he a member at once, and then the interval's figures are
        // renewed for what happens later in it.
        if (Knock(visitor, clan, 0, time))
            interval.Figures = Of<Troupe>().FiguresOf(clan);
    }

    JsonObject Leave(Query query)
    {
        var caller = ByPlayer(query, "player_id", "player_id", "clan_id").In(query.Number("clan_id"));
        // The leader cannot go alone: his leaving disbands the clan, and the steps below are left
        // out.
        if (caller.AtLeast(Role.Applicant).Role == Role.Administrator)
        {
            Of<ClanRegister>().Disband(caller);
            return Yes();
        }
        Remove(caller.Id, caller.Clan, Standing.Left);
        // caller still holds the role from before the removal. An applicant withdraws without a
        // word in the chat.
        if (caller.IsMember)
            Of<Feed>().Post(new(caller.Clan, ItemType.Left, caller.Id, Now));
        return Yes();
    }

    /// <summary>Also declines an applicant, of which the chat does not hear.</summary>
    JsonObject Kick(Query query)
    {
        var (moderator, target) = Moderate(query);
        // An equal role is not enough, so moderators cannot kick each other, and nobody can kick
        // himself.
        if (target.Role >= moderator.Role)
            throw new RefusedException(Refusal.NotAllowed, "Only a lower role can be kicked.");
        Remove(target.Id, target.Clan, Standing.Kicked, moderator.Id);
        if (target.IsMember)
            Of<Feed>().Post(new(target.Clan, ItemType.Kicked, target.Id, Now) { Info = By(moderator.Id) });
        return Yes();
    }

    /// <summary>Also accepts an applicant.</summary>
    JsonObject Promote(Query query)
    {
        var (moderator, target) = Moderate(query);
        // Any moderator may accept an applicant, but raising a member takes an administrator,
        // which ChangeRole checks.
        if (target.IsMember)
            return ChangeRole(moderator, target, Role.Member, Role.Moderator, ItemType.Promoted);
        return TryAccept(target, moderator.Id, Now)
            ? Yes()
            : throw new RefusedException(Refusal.CannotJoin, "The clan is full.");
    }

    JsonObject Demote(Query query)
    {
        var (moderator, target) = Moderate(query);
        return ChangeRole(moderator, target, Role.Moderator, Role.Member, ItemType.Demoted);
    }

    JsonObject ChangeRole(Caller admin, Caller target, Role from, Role to, ItemType news)
    {
        admin.AtLeast(Role.Administrator);
        // The two calls start from Member or Moderator, so the administrator's own role cannot be
        // changed here, and a repeated command is refused instead of being posted twice.
        if (target.Role != from)
            throw new RefusedException(Refusal.NotAllowed, $"Only the role {from} can become {to}.");
        Store.Write("update members set role = $2 where player = $1", target.Id, (int)to);
        Of<Feed>().Post(new(target.Clan, news, target.Id, Now) { Info = By(admin.Id) });
        return Yes();
    }

    (Caller Moderator, Caller Target) Moderate(Query query)
    {
        var clan = query.Number("clan_id");
        var moderator = ByPlayer(query, "admin_id", "clan_id", "admin_id").In(clan).AtLeast(Role.Moderator);
        // Both must be in the clan that the query names, so rights in one clan do not reach into
        // another. The target may be an applicant, but not a stranger.
        return (moderator, Find(query.Player("player_id")).In(clan).AtLeast(Role.Applicant));
    }

    /// <summary>
    /// Goes by the size kept in the clan's row and does not count members; reaching the limit
    /// already means full.
    /// </summary>
    bool IsFull(long clan) => Store.Number("select size from clans where id = $1", clan) >= ClanRegister.MostMembers;

    static JsonObject By(long moderator) => new() { ["admin_id"] = TextOf(moderator) };
}
