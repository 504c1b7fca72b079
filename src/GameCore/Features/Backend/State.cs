using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Backend;

/// <summary>What the client knows about this installation, and what the last version check said.</summary>
public sealed class State
{
    /// <summary>The layout of the state file. Modules do not read entries of another one.</summary>
    public const int SDKVersion = 1;

    /// <summary>The one kind of system under which the backend knows the game.</summary>
    public const string DeviceOS = "and";
    public const string StateName = "state";

    internal State(Configuration configuration, INativeAdapter adapter, JsonObject? saved)
    {
        (Configuration, NativeDataAdapter, DeviceId) = (configuration, adapter, adapter.DeviceId);
        FirstLaunch = saved == null;
        FirstSave = !saved.Bool("not_first_save");
        PurchaseModuleWasSelected = saved.Bool("prsh_mdl_ws_slctd");
        SelectedPurchaseModule = (PurchaseModuleType)saved.Int("slctd_prcsh_mdl", (int)PurchaseModuleType.Xsolla);
    }

    public Configuration Configuration { get; }
    public INativeAdapter NativeDataAdapter { get; }
    public string DeviceId { get; }
    public IReadOnlyList<Module> Modules { get; internal set; } = [];
    public IReadOnlyList<IPurchaseDataProvider> PurchaseDataProviders { get; internal set; } = [];
    public string ActiveModulesString => string.Concat(Modules.Where(m => m.IsActive).Select(m => m.Abbreviation));

    /// <summary>The backend was not yet told of this installation.</summary>
    public bool FirstLaunch { get; internal set; }

    /// <summary>No version check has succeeded yet.</summary>
    public bool FirstSave { get; internal set; }

    /// <summary>A check or a download has failed since the program began.</summary>
    public bool NoInternetConnection { get; internal set; }
    public bool PurchaseModuleWasSelected { get; internal set; }
    public PurchaseModuleType SelectedPurchaseModule { get; internal set; }

    public bool NeedForceUpdate { get; private set; }
    public bool RatingEnabled { get; private set; }
    public bool IsProduction { get; private set; }

    /// <summary>Downloaded files are to be ignored.</summary>
    public bool UseLocalFiles { get; private set; }

    /// <summary>When the players' ratings were last forgotten.</summary>
    public long DayXTimestamp { get; private set; }

    internal void TakeFlags(JsonNode? flags)
    {
        NeedForceUpdate = flags.Bool("need_forced_update");
        RatingEnabled = flags.Bool("show_rating");
        DayXTimestamp = flags.Long("time_rating_reset");
        IsProduction = flags.Bool("is_prod");
        UseLocalFiles = flags.Bool("use_local_files");
    }

    internal StateEntry ToSave() =>
        new(
            StateName,
            new JsonObject
            {
                ["model"] = Device.Model,
                ["system"] = DeviceOS,
                ["version"] = SDKVersion,
                ["not_first_save"] = !FirstSave,
                ["prsh_mdl_ws_slctd"] = PurchaseModuleWasSelected,
                ["slctd_prcsh_mdl"] = (int)SelectedPurchaseModule,
            }.ToJsonString()
        );
}
