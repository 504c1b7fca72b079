namespace Vendral.GameCore.Persistence;

/// <summary>What one request to save asks for; usually nothing but the present state in all places.</summary>
public sealed record SaveOptions
{
    /// <summary>This document in place of the present state.</summary>
    public Save? SaveOverride { get; init; }

    /// <summary>These bytes, wherever bytes can be stored as they are.</summary>
    public EncodedSave? EncodedSaveOverride { get; init; }
    public SaveLocationFilters LocationFilters { get; init; } = SaveLocationFilters.All;

    /// <summary>Saves in the cloud though the last time was just now.</summary>
    public bool IgnoreSaveTimer { get; init; }

    /// <summary>Deletes the player's files instead of writing them.</summary>
    public bool ClearLocalSave { get; init; }

    /// <summary>The program may end right after, so all is written when the request returns.</summary>
    public bool OnExit { get; init; }

    /// <summary>What is written is not the present state everywhere, so the session must not save over it.</summary>
    public bool IsPartial =>
        !LocationFilters.HasFlag(SaveLocationFilters.Local | SaveLocationFilters.Cloud)
        || SaveOverride != null
        || EncodedSaveOverride != null;
}

[Flags]
public enum SaveLocationFilters
{
    None = 0,
    Local = 1,
    Cloud = 2,
    Exchange = 4,
    External = 8,
    All = 15,
}

public enum SaveLocationType
{
    Local,
    Cloud,
    Exchange,
    External,
}

public enum SavePriority
{
    Default,

    /// <summary>For what players would miss most, such as a purchase.</summary>
    Important,
}

/// <summary>What became of the search for a document.</summary>
public enum SaveStatus
{
    NotFound,
    Corrupted,
    Valid,

    /// <summary>The player wanted to begin anew.</summary>
    Discarded,
}

/// <summary>Which of two valid documents counts, and who said so.</summary>
public enum SaveSelectionType
{
    None,
    LocalIsNewer,
    UserSelectedLocal,
    UserSelectedService,
}

public static class SaveSelectionTypeExtensions
{
    public static bool IsUserSelection(this SaveSelectionType type) =>
        type is SaveSelectionType.UserSelectedLocal or SaveSelectionType.UserSelectedService;
}

/// <summary>The player's account with the cloud.</summary>
public enum SaveConnectionStatus
{
    NotConnected = 1,
    InvalidAccount,
    Connected,
    Unknown,
}

public static class SaveLocationUtils
{
    public static bool HasLocationFlag(this SaveLocationFilters filters, SaveLocationType type) =>
        Enum.IsDefined(type) && filters.HasFlag((SaveLocationFilters)(1 << (int)type));
}
