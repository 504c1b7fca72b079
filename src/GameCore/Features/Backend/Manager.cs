using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The running client: its state, its modules and the version check in which they meet the backend.</summary>
public sealed class Manager
{
    readonly StateFile stateFile;
    bool isLaunchProcessed;

    internal Manager(
        Configuration configuration,
        StateFile stateFile,
        ISessionInfoProvider session,
        FeaturesInitOptions options
    )
    {
        this.stateFile = stateFile;
        var saved = stateFile.GetSave(State.StateName);
        Log = new(configuration.VerboseLogging);
        State = new(configuration, new DesktopAdapter(configuration.AppId), saved)
        {
            PurchaseDataProviders = options.PurchaseDataProviders,
        };
        Network = new(State, session, Log);

        Func<string, JsonObject?> entries = saved.Int("version") == State.SDKVersion ? stateFile.GetSave : _ => null;
        FilesModule = new(State, Network, Log, entries, options.CheckDownloadedFiles);
        PrivacyModule = new(Network);
        State.Modules =
        [
            FilesModule,
            .. configuration.Modules.Select(module => module.CreateModule(this, entries)),
            PrivacyModule,
        ];
        Log.LogMessage("Manager initialized.");
    }

    /// <summary>The state file could not be written.</summary>
    public event Block? OnSaveFailed;

    public State State { get; }
    public NetworkBehaviour Network { get; }
    public ClientLog Log { get; }
    public FilesModule FilesModule { get; }
    internal PrivacyModule PrivacyModule { get; }

    /// <summary>Writes the state file now.</summary>
    public AsyncResult SaveStates()
    {
        var result = stateFile.SaveState([
            State.ToSave(),
            .. State.Modules.Select(m => m.ToSave()).OfType<StateEntry>(),
        ]);
        if (result.Success)
            Log.LogMessage("State saved");
        else
            OnSaveFailed.SafeInvoke();
        return result;
    }

    /// <summary>Ends when the files are those that the backend names, or when it is clear that they will not be.</summary>
    internal async Task<AsyncResult> VersionCheck()
    {
        if (State.FirstLaunch)
        {
            Log.LogMessage("Processing first launch stuff...");
            State.FirstLaunch = false;
            if (await Network.RequestFirstLaunch() is { Success: false } failure)
                return Offline(failure);
        }
        var result = await ProcessLaunchStuff();
        isLaunchProcessed = true;
        return result;
    }

    internal void OnPauseApplication()
    {
        Log.LogMessage("Pause Application");
        foreach (var module in State.Modules)
            module.OnPauseApplication();
        SaveStates();
    }

    internal void OnResumeApplication()
    {
        Log.LogMessage("Resume Application");
        foreach (var module in State.Modules)
            module.OnResumeApplication();
        if (isLaunchProcessed && State.Configuration.VersionCheckOnResume)
            VersionCheck().Forget();
    }

    async Task<AsyncResult> ProcessLaunchStuff()
    {
        Log.LogMessage("Processing launch stuff...");
        JsonObject parameters = [];
        if (State.FirstSave)
            parameters["first"] = "1";
        if (State.Configuration.ForceFilesCheck)
            parameters["force_files"] = "1";
        foreach (var module in State.Modules)
            module.AddParametersToServerGlobalRequestParameters(parameters);
        var answer = await Network.RequestVersionCheck(parameters);
        if (!answer.Success)
            return Offline(answer);

        State.FirstSave = false;
        Log.LogRequest("version/check", answer.Result);
        var flags = answer.Result.Get("q");
        if (flags is null or JsonObject)
            State.TakeFlags(flags);
        foreach (var module in State.Modules)
            module.ProcessServerGlobalResponse(answer.Result);
        if (flags.Bool("need_appinfo"))
            Network.SendAdditionalAppInfo().Forget();

        var before = FilesModule.ActiveVersion;
        var update = await FilesModule.ForceVersionCheckForServerData(answer.Result);
        // a game that is killed must not lose the files that it has played with
        if (FilesModule.ActiveVersion != before)
            SaveStates();
        return update;
    }

    AsyncResult Offline(AsyncResult<JsonNode> failure)
    {
        State.NoInternetConnection = true;
        return new(failure.ErrorCode, failure.ErrorMessage);
    }
}
