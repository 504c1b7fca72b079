using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>What the backend is told about the computer.</summary>
public interface INativeAdapter
{
    string DeviceId { get; }
    string DeviceOSVersion { get; }

    /// <summary>The country in two small letters.</summary>
    string CurrentLocale { get; }

    /// <summary>What follows the "?" of the link that started the game.</summary>
    string? PendingQuery { get; }

    /// <summary>Sixteen facts as a JSON array.</summary>
    string DeviceExtInfo { get; }
}

public sealed class DesktopAdapter(string appId) : INativeAdapter
{
    const string DeviceIdKey = "trza_device_id";

    /// <summary>The link that started the game, or only its query.</summary>
    public static string? LaunchLink
    {
        get => Context.Current.Part<Launch>().Link;
        set => Context.Current.Part<Launch>().Link = value;
    }

    /// <summary>Made up once for the player's folder, so it tells nothing about the computer.</summary>
    public string DeviceId
    {
        get
        {
            if (Prefs.Get(DeviceIdKey, "") is { Length: > 0 } known)
                return known;
            var id = GuidUtils.Generate();
            Prefs.Set(DeviceIdKey, id);
            Prefs.Save();
            return id;
        }
    }

    public string DeviceOSVersion => Device.Os;
    public string CurrentLocale => NativeUtils.GetLocaleRegion().ToLowerInvariant();

    public string? PendingQuery =>
        LaunchLink?.Split('?', 2) switch
        {
            [_, var query] => query,
            [var query] when !query.Contains("://") => query,
            _ => null,
        };

    /// <summary>A computer has no carrier and no density to tell of.</summary>
    public string DeviceExtInfo =>
        new JsonArray(
            "a2",
            appId,
            int.Parse(Device.Build),
            Device.Version,
            Device.Os,
            Device.Model,
            $"{Device.Language}_{NativeUtils.GetLocaleRegion()}",
            ZoneName(Device.Clock).ToUpperInvariant(),
            "NoCarrier",
            (int)Context.Current.Setup.Screen.X,
            (int)Context.Current.Setup.Screen.Y,
            "0",
            Environment.ProcessorCount,
            Gigabytes(drive => drive.TotalSize),
            Gigabytes(drive => drive.AvailableFreeSpace),
            Device.Clock.LocalTimeZone.Id
        ).ToJsonString();

    static long Gigabytes(Func<DriveInfo, long> bytes)
    {
        try
        {
            return (long)Math.Round(bytes(new(Files.User)) / (double)(1 << 30));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return 0;
        }
    }

    static string ZoneName(TimeProvider clock) =>
        clock.LocalTimeZone.IsDaylightSavingTime(clock.GetUtcNow())
            ? clock.LocalTimeZone.DaylightName
            : clock.LocalTimeZone.StandardName;

    sealed class Launch
    {
        public string? Link;
    }
}
