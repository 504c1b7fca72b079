namespace Vendral.Server.Clans;

/// <summary>
/// One clan's part in a round of four days. The clan battle takes the first two of them and the versus event three; in the
/// rest the rewards are taken.
/// </summary>
readonly record struct Contest(long Round, long Clan)
{
    public const long MostClans = 10_000;
    public const long RoundLength = 4 * Subject.Day;

    /// <summary>The game remembers the highest that it was paid for, so it must rise also with a new store.</summary>
    public long Id => Round * MostClans + Clan;
    public long Start => Round * RoundLength;
    public long BattleEnd => Start + 2 * Subject.Day;
    public long VersusEnd => Start + 3 * Subject.Day;
    public long NextStart => Start + RoundLength;

    public static Contest At(long time, long clan) => new(time / RoundLength, clan);

    public static Contest WithId(long id) => new(id / MostClans, id % MostClans);
}
