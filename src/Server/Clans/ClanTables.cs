/*
 * Creates the clan server's tables and triggers and seeds twelve clans of figures, which are
 * players with an empty key. Of its two numbered steps, Create builds and fills everything, and
 * AskForNothing changes rows that Create has made. Within Create the order is tables, triggers,
 * seed, because the seed states no clan's size or score and leaves both to the triggers. The
 * players table must already exist and hold the figures, since one trigger is attached to it and
 * the seed draws the members from it.
 */
namespace Vendral.Server.Clans;

/// <summary>The tables of the clan server, and the clans of the house troupe with which they begin.</summary>
sealed class ClanTables : ClanSubject
{
    /// <summary>The strongest first. Those that are not public take only who asks.</summary>
    static readonly (string Title, string Country, int Size, bool IsPublic, int Requirement)[] seeded =
    [
        ("Tin Stars", "gb", 15, true, 0),
        ("Paper Crowns", "us", 14, false, 3000),
        ("Красные Перья", "ru", 13, true, 0),
        ("Thorn Chorus", "de", 12, true, 0),
        ("Cold Readers", "gb", 11, false, 1500),
        ("Early Risers", "us", 11, true, 0),
        ("Костлявый Бис", "ru", 10, true, 0),
        ("Stage Fighters", "de", 10, false, 0),
        ("Bog Choir", "gb", 9, true, 0),
        ("Toll Dodgers", "us", 9, true, 0),
        ("Buffet Guard", "fr", 8, false, 0),
        ("Гардеробная Моль", "ru", 8, true, 0),
    ];

    /// <summary>
    /// AskForNothing relies on Seed giving its clans the ids 1 to 12 in list order: the limit on
    /// the id then leaves later clans alone, even those that want exactly 100.
    /// </summary>
    public override Step[] Steps => [new(7, Create), new(11, AskForNothing)];

    /// <summary>
    /// Needs a store without these tables: the create statements have no "if not exists", so a
    /// second run fails at the first of them.
    /// </summary>
    void Create()
    {
        Store.Write(Tables);
        // Rows count towards a clan only with a role above 0. When one with a score of 500 goes
        // from role 0 to 1, member_changed adds 1 - 0 to the size and 500 - 0 to the score. It
        // books old and new values on the same clan, so it cannot carry a member from one clan to
        // another. figure_scored writes to members and so sets off member_changed, which passes
        // the figure's new score on to its clan.
        Store.Write(Triggers);
        Seed();
    }

    /// <summary>Some of the first clans wanted 100, which is the score of everybody who has less.</summary>
    void AskForNothing() =>
        Store.Write("update clans set requirement = 0 where requirement = 100 and id <= $1", seeded.Length);

    /// <summary>Two of every fifteen figures stay without a clan, so that they can come to the player's.</summary>
    void Seed()
    {
        // Figures handed out so far. As the offset of the next query it starts each slice where
        // the last one ended, so no figure lands in two clans. The sizes add up to 130, just what
        // 150 figures with consecutive ids leave when two in fifteen are held back; with fewer,
        // the last clans come out smaller.
        var taken = 0;
        foreach (var (index, (title, country, size, isPublic, requirement)) in seeded.Index())
        {
            // Ids start at 1 because clan 0 means none. The age in days falls from 200 for the
            // first clan to 57 for the twelfth; a seventeenth would get -8 and be founded in the
            // future.
            var (clan, age) = (index + 1, 200 - 13 * index);
            var icon = $$"""{"t":0,"id":{{index}}}""";
            Of<ClanRegister>().Add(clan, new(title, null, isPublic, icon, country, requirement), Now - age * Day);
            // The highest id of the slice becomes administrator (3), the next two moderators (2),
            // the rest members (1). Ids such as 18 and 26, which leave 3 and 11, are passed over.
            // With a days_before of 40 the figure joined 20 days ago.
            Store.Write(
                """
                insert into members (player, clan, role, score, joined, is_figure)
                select id, $1, case row_number() over (order by id desc) when 1 then 3 when 2 then 2 when 3 then 2 else 1 end,
                    score, $4 - days_before * 86400 / 2, 1
                from (select * from players where key = '' and id % 15 not in (3, 11) order by id desc limit $2 offset $3)
                """,
                clan,
                size,
                taken,
                Now
            );
            taken += size;
        }
        // Reads the sizes that the triggers have counted during the loop. With full slices the
        // first eight clans qualify, the smallest of them with exactly 10.
        Store.Write("insert into clan_badges select id, 'clan_full_house', 1 from clans where size >= 10");
    }

    // "moved" is the time up to which the troupe has played; the feed of clan 0 is the global chat
    const string Tables = """
        create table clans (
            id integer primary key, title text not null, searched text not null, tag text not null, description text,
            is_public integer not null, icon text not null, country text not null, requirement integer not null,
            created integer not null, is_deleted integer not null default 0, size integer not null default 0,
            score integer not null default 0, pinned integer, moved integer, wins integer not null default 0,
            gifts integer not null default 0, victories integer not null default 0);
        create index clans_by_score on clans (score desc, id, country) where not is_deleted;
        create table members (
            player integer primary key, clan integer not null, role integer not null, score integer not null,
            joined integer not null, is_figure integer not null, online integer not null default 0,
            pushes integer not null default 1, read_to integer not null default 0, wins integer,
            given integer not null default 0, asked integer not null default 0);
        create index members_by_clan on members (clan);
        create table former_members (
            player integer primary key, state integer not null, clan integer not null, kicked_by integer not null);
        create table clan_gains (clan integer, day integer, gain integer not null, primary key (clan, day)) without rowid;
        create table feed (
            id integer primary key autoincrement, clan integer not null, type integer not null, player integer not null,
            time integer not null, country text not null, text text not null, occasion text, line integer not null,
            about integer not null, info text);
        create index feed_by_clan on feed (clan, id, type, player);
        create index feed_by_country on feed (country, id) where country != '';
        create index applications on feed (player) where type = 303;
        create index requests on feed (player, time) where type = 305;
        create table global_chat (moved integer);
        insert into global_chat values (null);
        create table gifts (
            id integer primary key, request integer not null, giver integer not null, receiver integer not null,
            value integer not null, is_grabbed integer not null default 0);
        create index gifts_by_request on gifts (request);
        create index waiting_gifts on gifts (receiver) where not is_grabbed;
        create table clan_perks (clan integer, perk integer, level integer not null, primary key (clan, perk)) without rowid;
        create table clan_badges (clan integer, badge text, level integer not null, primary key (clan, badge)) without rowid;
        create table player_badges (
            player integer, badge text, level integer not null, primary key (player, badge)) without rowid;
        create table contest_rivals (contest integer, clan integer, score integer not null, primary key (contest, clan))
            without rowid;
        create table entrants (
            player integer, round integer, battle integer not null, since integer not null, until integer,
            is_figure integer not null, wins integer not null default 0, is_rewarded integer not null default 0,
            primary key (player, round)) without rowid;
        create index entrants_by_battle on entrants (battle);
        create table versus_fighters (
            player integer, round integer, energy_full integer not null default 0, buys integer not null default 0,
            is_fighting integer not null default 0, is_rewarded integer not null default 0, primary key (player, round))
            without rowid;
        create table versus_wins (
            contest integer, player integer, point integer, is_figure integer not null, wins integer not null,
            damage integer not null, primary key (contest, player, point)) without rowid
        """;

    // a clan's size and score follow its members, and the score of a figure follows its fights in the arena
    const string Triggers = """
        create trigger member_came after insert on members when new.role > 0
        begin update clans set size = size + 1, score = score + new.score where id = new.clan; end;
        create trigger member_went after delete on members when old.role > 0
        begin update clans set size = size - 1, score = score - old.score where id = old.clan; end;
        create trigger member_changed after update of role, score on members
        begin
            update clans set size = size + (new.role > 0) - (old.role > 0),
                score = score + (new.role > 0) * new.score - (old.role > 0) * old.score where id = new.clan;
        end;
        create trigger figure_scored after update of score on players when new.key = ''
        begin update members set score = new.score where player = new.id; end
        """;
}
