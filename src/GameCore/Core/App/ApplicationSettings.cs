namespace Vendral.GameCore.Core;

/// <summary>What holds for the whole program, whichever features it has.</summary>
[Kind]
public sealed class ApplicationSettings
{
    public ScreenSettings Screen { get; init; } = new();

    /// <summary>Where the pages of the store are that sells the game; empty where there is none.</summary>
    public string StoreAddress { get; init; } = "";

    /// <summary>What players call the store: the name of its site.</summary>
    public string StoreName => Uri.TryCreate(StoreAddress, UriKind.Absolute, out var site) ? site.Host : "";

    /// <summary>The defaults until the framework is set up.</summary>
    internal static ApplicationSettings Current
    {
        get => Context.Current.Part<Holder>().Settings;
        set => Context.Current.Part<Holder>().Settings = value;
    }

    sealed class Holder
    {
        public ApplicationSettings Settings = new();
    }
}

public sealed class ScreenSettings
{
    /// <summary>The shape that the screens are laid out for.</summary>
    public ScreenOrientation TargetOrientation { get; init; } = ScreenOrientation.Portrait;
}

public enum ScreenOrientation
{
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation,
}

public static class ScreenOrientationExtensions
{
    public static bool IsPortrait(this ScreenOrientation orientation) =>
        orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;

    public static bool IsLandscape(this ScreenOrientation orientation) =>
        orientation is ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight;
}
