namespace Vendral.Server.Clans;

/// <summary>
/// The tin figures that fill the clans. They play only when somebody asks, but then all that has happened since, by a hash
/// of clan and time: the same clock gives the same world. What they do, each subject says in its own Happenings.
/// </summary>
sealed class Troupe : ClanSubject
{
    /// <summary>The first player to come into one of its clans finds the talk of so long.</summary>
    const int Past = 60 * ClanChat.TalkPause;

    public void CatchUp(long clan)
    {
        var now = Now;
        var moved = Store.Number("select coalesce(moved, $2) from clans where id = $1", clan, now - Past);
        // neither they nor who waits for them stand still until a clock that was put back has caught up
        if (moved > now)
            Store.Write(
                """
                update clans set moved = $2, created = min(created, $2) where id = $1;
                update members set joined = min(joined, $2), online = min(online, $2) where clan = $1
                """,
                clan,
                now
            );
        if (moved >= now)
            return;
        var interval = new Interval(clan, moved, now)
        {
            Figures = FiguresOf(clan),
            Leader = Store
                .Read(
                    "select player from members where clan = $1 and role = 3 and is_figure",
                    r => (long?)r.GetInt64(0),
                    clan
                )
                .SingleOrDefault(),
        };
        // in a fixed order, which decides among happenings of the same second
        ClanSubject[] subjects =
        [
            Of<Membership>(),
            Of<ClanBattles>(),
            Of<ClanChat>(),
            Of<Donations>(),
            Of<Perks>(),
            Of<Versus>(),
        ];
        foreach (var happening in subjects.SelectMany(subject => subject.Happenings(interval)).OrderBy(h => h.Time))
            happening.Run();
        Store.Write("update clans set moved = $2 where id = $1", clan, now);
    }

    /// <summary>A figure's score is what it wins in the arena.</summary>
    public void CatchUpScores() => Rivals.CatchUp(Store, new(Store, Setup.Leagues), Now);

    /// <summary>Those that are members.</summary>
    public List<long> FiguresOf(long clan) =>
        Store.Read(
            "select player from members where clan = $1 and role > 0 and is_figure order by player",
            r => r.GetInt64(0),
            clan
        );

    /// <summary>The same two numbers always pick the same.</summary>
    public static T Pick<T>(IReadOnlyList<T> all, long id, long time) =>
        all[(int)(Rivals.Chance(id, time) % (ulong)all.Count)];

    /// <summary>Strides through the script, so that no line comes twice soon, and begins elsewhere each time round.</summary>
    public static Line SmallTalk(long chat, long turn) =>
        new("talk", turn * 7 + (long)(Rivals.Chance(chat, turn / 60) % 1000));

    /// <summary>One to seven a day, by its id, evenly spread.</summary>
    public static long Wins(long figure, long from, long to) =>
        Math.Max(0, WinsUntil(figure, to) - WinsUntil(figure, from));

    /// <summary>It looks in for twenty minutes, every one to four hours, and for each win. What else it does, it says itself.</summary>
    public static long LastSeen(long figure, long now)
    {
        var visit = now - Math.Max(0, (now + figure * 9973) % ((1 + figure % 4) * Hour) - 20 * Minute);
        var win = (WinsUntil(figure, now) * Day + figure % 7) / (1 + figure % 7) - figure * 9973;
        return Math.Max(visit, win);
    }

    static long WinsUntil(long figure, long time) => (time + figure * 9973) * (1 + figure % 7) / Day;
}

sealed record Happening(long Time, Action Run);

/// <summary>The time since a chat was last looked at: after one second, up to and with another.</summary>
sealed record Interval(long Clan, long From, long To)
{
    /// <summary>What only fills the time is not made up for longer ago.</summary>
    const int Longest = 3 * Subject.Day;

    /// <summary>The members among them, as the happenings so far have left them.</summary>
    public List<long> Figures { get; set; } = [];

    /// <summary>The administrator, if he is a figure.</summary>
    public long? Leader { get; init; }

    /// <summary>The figures that may still come to the clan; null until one is needed.</summary>
    public List<long>? Visitors { get; set; }

    public bool Holds(long time) => From < time && time <= To;

    /// <summary>The times in it that lie whole pauses after the first.</summary>
    /// <param name="since">In place of three days ago.</param>
    public IEnumerable<long> Every(long pause, long first, long? since = null)
    {
        var after = Math.Max(From, since ?? To - Longest);
        for (var time = after < first ? first : after + pause - (after - first) % pause; time <= To; time += pause)
            yield return time;
    }

    /// <summary>After each pause one of the figures, if there is any, acts.</summary>
    /// <param name="act">Gets the figure and the time.</param>
    public IEnumerable<Happening> Acts(long pause, Action<long, long> act, long delay = 0) =>
        Every(pause, delay + Clan * 7 * Subject.Minute % pause)
            .Select(time => new Happening(
                time,
                () =>
                {
                    if (Figures is not [])
                        act(Troupe.Pick(Figures, Clan, time), time);
                }
            ));
}
