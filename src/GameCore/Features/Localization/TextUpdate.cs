using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Localization;

/// <summary>
/// Keeps a copy of the texts that the backend sends as "texts_en.json" and so on. Those have arrived with its other files,
/// so nothing here waits.
/// </summary>
/// <param name="Downloaded">The text of a downloaded file, if there is one.</param>
/// <param name="Force">The copy is written although it is the same.</param>
public sealed record TextUpdate(Func<string, string?> Downloaded, UpdateFrequency Frequency, bool Force)
{
    /// <summary>The copy for a language, renewed if that is due; null while there is none.</summary>
    public JsonObject? Refresh(string language)
    {
        var (timeKey, copyKey) = ($"LastGoogleUpdate_{language}", $"texts_{Device.Version}_{language}");
        if (CheckCanUpdateSource(Prefs.Get(timeKey, "")) && Downloaded($"texts_{language}.json") is { } sent)
        {
            Prefs.Set(timeKey, Device.Clock.GetUtcNow().ToString("O"));
            if (Force || sent != Prefs.Get(copyKey, ""))
                Prefs.Set(copyKey, sent);
            Prefs.Save();
        }
        return Json.TryParse(Prefs.Get(copyKey, ""), out var texts) ? texts : null;
    }

    bool CheckCanUpdateSource(string lastUpdate) =>
        !DateTimeOffset.TryParse(lastUpdate, CultureInfo.InvariantCulture, out var last)
        // a day ahead comes from a clock that was wrong
        || (Device.Clock.GetUtcNow() - last).Duration().TotalDays
            >= Frequency switch
            {
                UpdateFrequency.Daily => 1,
                UpdateFrequency.EveryOtherDay => 2,
                UpdateFrequency.Weekly => 8,
                UpdateFrequency.Monthly => 31,
                UpdateFrequency.OnlyOnce => double.PositiveInfinity,
                _ => double.NegativeInfinity,
            };
}

public enum UpdateFrequency
{
    Always = 0,

    /// <summary>Of no effect: only "update_on_startup" switches the updates off.</summary>
    Never = 1,
    Daily = 2,
    Weekly = 3,
    Monthly = 4,
    OnlyOnce = 5,
    EveryOtherDay = 6,
}
