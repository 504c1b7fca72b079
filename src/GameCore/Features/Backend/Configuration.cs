using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>How the client behaves. Address and secret are the player's settings: see <see cref="ServerSettings"/>.</summary>
public sealed class Configuration
{
    /// <summary>Of the client, not of the game.</summary>
    public string Version { get; init; } = "1";

    /// <summary>The name under which the backend knows the game. It proves nothing.</summary>
    public string? ApiKey { get; init; }
    public string AppId { get; init; } = "";
    public string AppName { get; init; } = "";
    public string UrlScheme { get; init; } = "";
    public bool VerboseLogging { get; init; }
    public bool VersionCheckOnResume { get; init; }
    public bool ForceFilesCheck { get; init; } = true;

    /// <summary>When the backend is of no use, the game starts with the files that it has.</summary>
    public bool WorkWithoutInternet { get; init; } = true;

    /// <summary>Downloaded files with these endings are kept in an <see cref="Envelope"/>.</summary>
    public bool EncryptionFiles { get; init; } = true;
    public string[] EncryptionFilesExtensions { get; init; } = [".json"];
    public string ConfigName { get; init; } = "trza_defaults.json";

    /// <summary>Those that stand between the module of the files and that of the consent.</summary>
    public List<ModuleConfig> Modules { get; init; } = [];
}

/// <summary>The codes of the client's own failures.</summary>
public enum FailCode : long
{
    Common = -1,
    NotInitializedProperly = 1,
    ApiKeyNotProvided = 2,
    ConfigurationNotProvided = 3,
    NetworkRequest = 4,
    PurchasesModuleNotInitialized = 5,
    PurchaseRestorationInProcess = 6,
    PurchaseRestorationFailed = 7,
    FailedPurchase = 8,
    ProcessingArchive = 10,
    Unzipping = 11,
    EmptyPendingQuery = 12,
    IncorrectPendingCode = 13,
    PurchasePriceUpdateFailed = 15,
}

public static class FailCodeExtensions
{
    public static AsyncResult With(this FailCode code, string? message) => new((long)code, message);
}
