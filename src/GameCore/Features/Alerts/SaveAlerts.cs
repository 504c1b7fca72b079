using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>Asks which of two saves counts. The times are seconds that were played.</summary>
public sealed class SaveSelectAlert(
    long localSaveTime,
    long cloudSaveTime,
    Block localSelectedHandler,
    Block cloudSelectedHandler
) : Alert
{
    public long LocalSaveTime => localSaveTime;
    public long CloudSaveTime => cloudSaveTime;
    public Block LocalSelectedHandler => localSelectedHandler;
    public Block CloudSelectedHandler => cloudSelectedHandler;
}

/// <summary>Offers a save from elsewhere for one that cannot be read; who cancels begins anew.</summary>
public sealed class SaveRestoreAlert(Block acceptHandler, Block cancelHandler) : Alert
{
    public Block AcceptHandler => acceptHandler;
    public Block CancelHandler => cancelHandler;

    /// <summary>
    /// The save was put aside on this computer, and has so many seconds of play; who cancels goes on with the present one.
    /// Null for one from elsewhere.
    /// </summary>
    public long? AsideTime { get; init; }

    /// <summary>Seconds of play in the present save, so that the player can tell the two apart.</summary>
    public long PresentTime { get; init; }
}
