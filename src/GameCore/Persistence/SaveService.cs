using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>A place where documents are kept.</summary>
public interface ISaveService
{
    /// <summary>Off: it neither loads nor saves.</summary>
    bool Active { get; }

    /// <summary>Its document counts, though there is a valid one on this computer.</summary>
    bool PreferOverLocal => false;
    SaveLocationType LocationType { get; }

    /// <summary>The highest comes first.</summary>
    SaveServiceLoadPriority LoadPriority { get; }

    /// <summary>It is given a document only now and then.</summary>
    bool SaveOnTimerElapse => false;
    bool SkipSavingOnExit => false;

    Task<AsyncResult> Save(Save save);

    /// <summary>The answer may be an invalid document.</summary>
    Task<AsyncResult<Save>> Load(SaveLoadOptions options);
}

/// <param name="PlayerId">Whose document is on this computer; null for nobody's.</param>
public sealed record SaveLoadOptions(string? PlayerId = null);

public enum SaveServiceLoadPriority
{
    Undefined,
    Local,
    Cloud,
    Exchange,
}

/// <summary>Stores bytes as they are.</summary>
public interface ICanSaveEncodedData
{
    Task<AsyncResult> Save(EncodedSave encodedSave);
}

/// <summary>Its document may replace one on this computer that cannot be read, if the player agrees.</summary>
public interface ISupportsReset;

/// <summary>Gets every document that a game started with.</summary>
public interface IRequiresLoadedDataSaving;

/// <summary>Finds out which of two valid documents counts.</summary>
public interface ISupportsResolution
{
    bool CanResolve { get; }

    Task<SaveSelectionType> Resolve(Save local);
}
