using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features.Codes;

/// <summary>Redeems promo codes, typed or from the link that started the game, and has the adapters carry them out.</summary>
public sealed class CodesModule : Module
{
    public const string CodesStateNameKey = "codes_state";
    const string CachedCodesKey = "cached_codes";
    const string LogTag = "TRZA.Codes";
    const string CodeField = "code=";
    const float PendingQueryTimeout = 5;

    /// <summary>The backend's answer to a code that is unknown or used.</summary>
    const long Refused = 1;

    readonly Manager client;
    readonly List<ICodesAdapter> coreCodesAdapterList = [];

    /// <summary>Those that wait for the next start.</summary>
    readonly List<BonusCode> cachedCodes;
    ICodesAdapter? gameCodesAdapter;
    Task? linkRequest;

    public CodesModule(Manager client, JsonObject? saved, BonusCodePatternsConfig patterns)
    {
        (this.client, Validator) = (client, new(patterns));
        var cached = saved.Get(CachedCodesKey) as JsonArray ?? [];
        cachedCodes = [.. cached.OfType<JsonObject>().Select(data => new BonusCode(data))];
        Activate();
        Logger.Log(LogTag, "Codes module created.");
    }

    public override string Abbreviation => "c";
    public BonusCodeValidator Validator { get; }

    List<ICodesAdapter> Adapters =>
        gameCodesAdapter == null ? [.. coreCodesAdapterList] : [.. coreCodesAdapterList, gameCodesAdapter];

    /// <summary>The codes that waited for this start are carried out before it returns.</summary>
    public void SubscribeForBonusData(ICodesAdapter gameAdapter)
    {
        gameCodesAdapter = gameAdapter;
        CheckCachedCodes();
        CheckPendingBonusData(onResume: false).Forget();
    }

    public void AddCoreCodesAdapter(ICodesAdapter adapter) => coreCodesAdapterList.Add(adapter);

    public void RemoveCoreCodesAdapter(ICodesAdapter adapter) => coreCodesAdapterList.Remove(adapter);

    /// <summary>Shows by itself what the code gave, or that it takes a restart.</summary>
    public async Task<AsyncResult> TryRequestCode(string code)
    {
        if (Adapters.Count == 0)
            return FailCode.NotInitializedProperly.With("Nobody takes codes yet.");
        if (code.Length == 0)
            return FailCode.IncorrectPendingCode.With("There is wrong requested code");
        return await Redeem(code, isFreshStart: false);
    }

    public void CodeActivated(BonusData bonusData)
    {
        if (bonusData.IsWorthShowing)
            VNGC.Features.Alerts().AddAlert(new BonusAlert(bonusData.ToBonusAlertContent()));
    }

    public override void OnResumeApplication() => CheckPendingBonusData(onResume: true).Forget();

    public override StateEntry ToSave() =>
        Entry(
            CodesStateNameKey,
            new JsonObject { [CachedCodesKey] = new JsonArray([.. cachedCodes.Select(code => code.Data.DeepClone())]) }
        );

    /// <summary>The link is tried again at each return to the game, until the backend has answered it.</summary>
    async Task CheckPendingBonusData(bool onResume)
    {
        if (Adapters.Count == 0 || linkRequest is { IsCompleted: false })
            return;
        if (client.State.NativeDataAdapter.PendingQuery is not { } query || !query.Contains(CodeField))
            return;
        var request = Redeem(query.Replace(CodeField, ""), isFreshStart: !onResume);
        linkRequest = request;
        if (await request is { Success: true } or { ErrorCode: Refused })
            DesktopAdapter.LaunchLink = null;
    }

    async Task<AsyncResult> Redeem(string text, bool isFreshStart)
    {
        var asked = Loop.Real.Now;
        var answer = await client.Network.RequestRedeemCode(text);
        if (!answer.Success)
            return new(answer.ErrorCode, answer.ErrorMessage);
        if (answer.Result.Get("action_data") is not JsonObject data)
            return FailCode.NetworkRequest.With("The answer does not say what the code does.");
        if (isFreshStart && Loop.Real.Now - asked > PendingQueryTimeout)
        {
            // the code is used up, so it must count; but the game has begun without it
            Logger.Log(LogTag, "CheckPendingQuery Timeout");
            isFreshStart = false;
        }

        var code = new BonusCode(data);
        if (isFreshStart || !Adapters.Any(adapter => adapter.RequiresRestart(code)))
            return Apply([code]);
        cachedCodes.Add(code);
        client.SaveStates();
        VNGC.Features.Alerts().AddAlert(new BonusRestartAlert());
        return default;
    }

    void CheckCachedCodes()
    {
        if (cachedCodes.Count == 0)
            return;
        Apply(cachedCodes);
        cachedCodes.Clear();
        client.SaveStates();
    }

    /// <summary>One alert tells of them all. A code that makes no sense costs only itself.</summary>
    AsyncResult Apply(List<BonusCode> codes)
    {
        AsyncResult result = default;
        BonusData sum = default;
        foreach (var code in codes)
            try
            {
                foreach (var adapter in Adapters)
                    sum += adapter.ApplyCode(code);
            }
            catch (FormatException e)
            {
                Logger.Warning(LogTag, e.Message);
                result = FailCode.IncorrectPendingCode.With(e.Message);
            }
        CodeActivated(sum);
        return result;
    }
}

public sealed class CodesModuleConfig : ModuleConfig
{
    public BonusCodePatternsConfig Patterns { get; init; } = new();

    public override Module CreateModule(Manager client, Func<string, JsonObject?> saved) =>
        new CodesModule(client, saved(CodesModule.CodesStateNameKey), Patterns);
}

public static class CodesModuleExtensions
{
    /// <summary>Null while the backend's client does not run.</summary>
    public static CodesModule? Codes(this IFeatureStorage features) => features.TRZA()?.Module<CodesModule>();
}
