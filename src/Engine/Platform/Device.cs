using System.Net.NetworkInformation;
using System.Reflection;
using System.Runtime.InteropServices;

namespace Vendral.Engine;

/// <summary>
/// What only the computer knows or does. A game without a window gets the same answers on every machine and opens
/// nothing.
/// </summary>
public static class Device
{
    const string FullScreenPref = "full_screen";

    static readonly Version version = typeof(Device).Assembly.GetName().Version!;

    static DeviceState State => Context.Current.Part<DeviceState>();

    /// <summary>Of the game, as players read it.</summary>
    public static string Version => version.ToString(3);

    /// <summary>Of this very build: two of one release differ where their sources do.</summary>
    public static string Revision { get; } =
        typeof(Device).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion
        ?? Version;

    /// <summary>The same as a number that grows with every release.</summary>
    public static string Build => $"{version.Major * 10000 + version.Minor * 100 + version.Build}";

    public static string Os => RuntimeInformation.OSDescription;

    public static string Model => $"PC {RuntimeInformation.OSArchitecture}, {Environment.ProcessorCount} × CPU";

    public static int MemoryMb => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The date and the time of day, as the user has set them.</summary>
    public static TimeProvider Clock => Context.Current.Setup.Clock;

    /// <summary>Two letters, such as "en".</summary>
    public static string Language => State.Language;

    /// <summary>Two capital letters, such as "GB"; empty where the user told the computer none.</summary>
    public static string Region => State.Region;

    /// <summary>Somebody watches in real time, so pictures are worth baking before they are needed.</summary>
    public static bool HasWindow => State.HasWindow;

    /// <summary>What draws the window, and its version.</summary>
    public static (string Type, string Version) Graphics => State.Graphics;

    /// <summary>Some network is there; whether it reaches anybody shows only when it is used.</summary>
    public static bool Online => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Opens a page or a letter in the program that the user likes for it; nothing else.</summary>
    public static bool Open(Uri address) => MayOpen(address) && State.Open(address);

    public static bool MayOpen(Uri address) => address.IsAbsoluteUri && address.Scheme is "https" or "mailto";

    /// <summary>
    /// Asked when the player leaves: who answers no has a question for him, and calls <see cref="Quit"/> after it.
    /// </summary>
    public static Func<bool> MayLeave
    {
        set => State.MayLeave = value;
    }

    /// <summary>The player wants to end the program.</summary>
    public static void Leave()
    {
        if (State.MayLeave())
            Quit();
    }

    /// <summary>Everyone saves before this returns; then the program ends.</summary>
    public static void Quit()
    {
        if (State.Ending)
            return;
        State.Ending = true;
        Loop.Quit();
    }

    /// <summary>
    /// The player turned to another window, or the system did for him, as it does before it shuts down. The game goes on,
    /// but may not come to an end of its own.
    /// </summary>
    public static event Action TurnedAway
    {
        add => State.TurnedAway += value;
        remove => State.TurnedAway -= value;
    }

    /// <summary>
    /// The player turned away and has not come back, where the system says no more than that when it puts a window out of
    /// sight. The game goes on there, too.
    /// </summary>
    public static bool MayBeUnseen => State.MayBeUnseen;

    /// <summary>The window no longer has the keyboard.</summary>
    public static void TurnAway(bool mayBeUnseen)
    {
        State.MayBeUnseen = mayBeUnseen;
        State.TurnedAway?.Invoke();
    }

    /// <summary>It has the keyboard again, or the game has done what is due for a player who does not see it.</summary>
    public static void TurnBack() => State.MayBeUnseen = false;

    /// <summary>Like <see cref="Quit"/>, but the game begins anew.</summary>
    public static void Restart()
    {
        State.Restarting = true;
        Quit();
    }

    /// <summary>The game fills the screen. F11 changes it, too, and so can the desktop.</summary>
    public static bool FullScreen
    {
        get => State.IsFullScreen;
        set
        {
            State.SetFullScreen(value);
            State.TellFullScreen(value);
        }
    }

    /// <summary>
    /// Fills the screen if the game did so last, and remembers from now on. A program begins in a window, since it must not
    /// read the player's files at once.
    /// </summary>
    public static void KeepFullScreen()
    {
        if (Prefs.Get(FullScreenPref, false))
            FullScreen = true;
        FullScreenChanged += () =>
        {
            Prefs.Set(FullScreenPref, FullScreen);
            Prefs.Save();
        };
    }

    public static event Action FullScreenChanged
    {
        add => State.FullScreenChanged += value;
        remove => State.FullScreenChanged -= value;
    }

    /// <summary>The picture that stands for the program on the desktop.</summary>
    public static void Icon(Sprite sprite) => State.Icon(sprite);
}

/// <summary>What the window answers for.</summary>
sealed class DeviceState
{
    public string Language = "en";
    public string Region = "";
    public (string Type, string Version) Graphics = ("Software", "");
    public Func<Uri, bool> Open = _ => false;
    public Action<Sprite> Icon = _ => { };
    public Action<bool> SetFullScreen = _ => { };
    public Action? FullScreenChanged;
    public bool IsFullScreen;
    public Func<bool> MayLeave = () => true;
    public Action? TurnedAway;
    public bool MayBeUnseen;
    public bool HasWindow;
    public bool Ending;
    public bool Restarting;

    public void TellFullScreen(bool isFull)
    {
        if (IsFullScreen == isFull)
            return;
        IsFullScreen = isFull;
        FullScreenChanged?.Invoke();
    }
}
