using System.Security.Cryptography;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Sessions;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.SaveExchange;

/// <summary>
/// Hands a save to a server under a name and fetches it back, so that support can look at a player's game or mend it.
/// Now and then it also asks whether this player's save is wanted.
/// </summary>
public sealed class SaveExchangeFeature(SaveExchangeFeatureConfig config)
    : Feature(FeatureDependencyType.SaveExchange, "Save Exchange Feature"),
        ISaveService,
        IRequiresLoadedDataSaving
{
    const string NoName = "No save name provided";
    const string NoPlayer = "No player id provided";
    const string BuiltNameKey = "save_exchange_name";

    readonly OpenWishes exports = new();
    SaveExchangeParams parameters = new();
    ExchangeConnection connection = null!;
    TravelCodec codec = null!;
    CoreDefaultsFeature coreDefaults = null!;
    ChronometerFeature chronometer = null!;
    SaveFeature saveFeature = null!;
    long? lastCheckTime;

    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.Chronometer,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    public bool Active => true;
    public bool PreferOverLocal => true;
    public SaveLocationType LocationType => SaveLocationType.Exchange;
    public SaveServiceLoadPriority LoadPriority => SaveServiceLoadPriority.Exchange;
    public bool SkipSavingOnExit => true;

    /// <summary>Exports only what the server asks for.</summary>
    public async Task<AsyncResult> Save(Save save)
    {
        var playerId = save.SaveMetaInfo.PlayerId;
        if (playerId.Length == 0)
            return AsyncResult.Failure(-1, NoPlayer);
        if (chronometer.TotalTime - lastCheckTime < parameters.ExportCheckInterval)
        {
            Tell("No enough time passed from previous export check");
            return default;
        }
        var check = await connection.CheckExport(playerId);
        if (!check.Success)
            return check.Outcome;
        lastCheckTime = chronometer.TotalTime;
        return check.Result.RequiresExport ? (await Export(codec.Encode(save), "", playerId)).Outcome : default;
    }

    /// <summary>No server sends a save unasked.</summary>
    public Task<AsyncResult<Save>> Load(SaveLoadOptions options) =>
        Task.FromResult(
            AsyncResult<Save>.Failure(-1, string.IsNullOrEmpty(options.PlayerId) ? NoPlayer : "No save to import")
        );

    /// <summary>Who asks again before there is an answer sends no second copy.</summary>
    /// <param name="saveName">Empty for one that is made of the player's id.</param>
    /// <returns>The name under which it can be had.</returns>
    public Task<AsyncResult<string>> ExportCurrentSave(string saveName) =>
        exports.Ask(saveName, () => ExportEncodedSave(codec.Encode(saveFeature.GenerateSave()), saveName));

    /// <inheritdoc cref="ExportCurrentSave"/>
    public Task<AsyncResult<string>> ExportEncodedSave(EncodedSave save, string saveName) =>
        Export(save, Sendable(saveName), coreDefaults.PlayerId);

    /// <summary>Puts it in the place of the player's own and ends the program. After a failure all is as before.</summary>
    /// <param name="saveName">Empty for the last one that was exported from here without a name.</param>
    /// <param name="farewell">What the player is told before the program ends.</param>
    public async Task<AsyncResult> ImportSave(string saveName, Func<Task>? farewell = null)
    {
        var name = Sendable(saveName);
        var result = await Import(name.Length > 0 ? name : Prefs.Get(BuiltNameKey, ""));
        if (result.Success)
        {
            if (farewell != null)
                await farewell();
            VNGC.Quit();
        }
        else
            Tell($"Failed to import save cause: {result.ErrorCode}, {result.ErrorMessage}");
        return result;
    }

    /// <summary>The program will end, and why.</summary>
    public static Task SayGoodbye()
    {
        var texts = VNGC.Localization;
        return VNGC
            .Features.Alerts()
            .Ask(read => new ErrorAlert(
                texts.Get("CODES_IMPORT_TITLE"),
                texts.Get("CODES_IMPORTED"),
                texts.Get("UNDERSTANDABLY"),
                read
            )
            {
                IsNews = true,
            });
    }

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        var server = ServerSettings.Of("exchange");
        parameters = featureStorage.LoadParams<SaveExchangeParams>(config.ParamsFileName);
        connection = new(server, parameters, featureStorage.Sessions());
        codec = new(server.Secret);
        coreDefaults = featureStorage.Need<CoreDefaultsFeature>();
        chronometer = featureStorage.Need<ChronometerFeature>();
        saveFeature = featureStorage.Need<SaveFeature>();
        saveFeature.AddSaveService(this);
    }

    async Task<AsyncResult<string>> Export(EncodedSave save, string saveName, string playerId)
    {
        if (saveName.Length == 0 && playerId.Length == 0)
            return new(-1, NoName);
        var name = saveName.Length > 0 ? saveName : BuildName(playerId);
        var sent = await connection.Upload(name, Zipper.Zip(save, Now));
        if (!sent.Success)
            return new(sent.ErrorCodeOrDefault, sent.ErrorMessage);
        if (saveName.Length == 0)
            Prefs.Set(BuiltNameKey, name);
        return new(name);
    }

    async Task<AsyncResult> Import(string name)
    {
        if (name.Length == 0)
            return AsyncResult.Failure(-1, NoName);
        var archive = await connection.Download(name);
        if (!archive.Success)
            return archive.Outcome;
        if (Zipper.Unzip(archive.Result) is not { } encoded)
            return AsyncResult.Failure(-1, "Failed to unzip save");
        var save = codec.Decode(encoded);
        return save.Success ? await saveFeature.Replace(save.Result) : save.Outcome;
    }

    DateTimeOffset Now => DateTimeOffset.FromUnixTimeSeconds(chronometer.ActualTime);

    /// <summary>Other players see the id, and a name is all it takes to fetch a save: so it ends in a secret.</summary>
    string BuildName(string playerId) =>
        $"save_id{playerId}{(config.IncludeDateInName ? $"_{Now.UtcDateTime:s}" : "")}_{RandomNumberGenerator.GetHexString(16, lowercase: true)}";

    /// <summary>It is also the name of the file that is sent, which can hold neither quotes nor ends of lines.</summary>
    static string Sendable(string name) => string.Concat(name.Where(c => c != '"' && !char.IsControl(c)));

    void Tell(string line)
    {
        if (config.VerboseLogging)
            Logger.Log(LogTag, line);
    }
}

public sealed record SaveExchangeParams
{
    public string PackageName { get; init; } = "";
    public string ApplicationName { get; init; } = "";

    /// <summary>Seconds between two questions whether the save is wanted.</summary>
    public long ExportCheckInterval { get; init; }
}

public sealed class SaveExchangeFeatureConfig : FeatureConfig
{
    public string ParamsFileName { get; init; } = "save_exchange.json";
    public bool IncludeDateInName { get; init; }
    public bool VerboseLogging { get; init; }

    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<SaveExchangeParams>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new SaveExchangeFeature(this);
}

public static class SaveExchangeFeatureExtensions
{
    public static SaveExchangeFeature? SaveExchange(this IFeatureStorage features) =>
        features.GetFeature<SaveExchangeFeature>();
}
