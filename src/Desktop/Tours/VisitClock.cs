namespace Vendral.Desktop.Tours;

/// <summary>The one time of a visit, for the computer and its servers. It moves only with the frames, or when told to.</summary>
sealed class VisitClock : TimeProvider
{
    /// <summary>Noon of a Monday: no walk meets the turn of a day or a week by chance.</summary>
    static readonly DateTimeOffset begun = new(2027, 1, 4, 12, 0, 0, TimeSpan.Zero);

    public double Seconds { get; set; }

    /// <summary>By how much it is set wrong.</summary>
    public TimeSpan Error { get; set; }

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override DateTimeOffset GetUtcNow() => begun.AddSeconds(Seconds) + Error;
}
