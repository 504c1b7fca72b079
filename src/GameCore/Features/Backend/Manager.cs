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
        ClientLog log,
        StateFile stateFile,
        ISessionInfoProvider session,
        FeaturesInitOptions options
    )
    {
        (Log, this.stateFile) = (log, stateFile);
        Log.LogMessage("Loading General State");
        var saved = stateFile.GetSave(State.StateName);
        State = new(configuration, new DesktopAdapter(configuration.AppId), saved)
        {
            PurchaseDataProviders = options.PurchaseDataProviders,
        };
        Network = new(State, session, Log);

        Func<string, JsonObject?> entries = saved.Int("version") == State.SDKVersion ? stateFile.GetSave : _ => null;
        Log.LogMessage("Loading modules...");
        Log.LogMessage("Creating files module...");
        FilesModule = new(State, Network, Log, entries, options.CheckDownloadedFiles);
        Log.LogMessage("Files module created.");
        State.Modules =
        [
            FilesModule,
            .. configuration.Modules.Select(module => module.CreateModule(this, entries)),
            PrivacyModule = new(Network),
        ];
        Log.LogMessage("GDPR module created.");
        Log.LogMessage("Modules loaded.");
        Log.LogMessage("General State loaded");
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
            Log.LogMessage("First launch processed.");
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
        {
            Log.LogMessage("Processing additional info.");
            State.TakeFlags(flags);
        }
        foreach (var module in State.Modules)
            module.ProcessServerGlobalResponse(answer.Result);
        if (flags.Bool("need_appinfo"))
            SendAdditionalAppInfo().Forget();

        var before = FilesModule.ActiveVersion;
        var update = await FilesModule.ForceVersionCheckForServerData(answer.Result);
        // a game that is killed must not lose the files that it has played with
        if (FilesModule.ActiveVersion != before)
            SaveStates();
        return update;
    }

    async Task SendAdditionalAppInfo()
    {
        Log.LogMessage("Sending additional app info");
        if ((await Network.SendAdditionalAppInfo()).Success)
            Log.LogMessage("Additional App Info sent");
    }

    AsyncResult Offline(AsyncResult<JsonNode> failure)
    {
        State.NoInternetConnection = true;
        return new(failure.ErrorCode, failure.ErrorMessage);
    }
}
