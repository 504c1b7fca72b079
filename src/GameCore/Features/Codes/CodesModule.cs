using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Codes;

/// <summary>
/// Redeems promo codes, typed or from the link that started the game, and has the adapters carry them out. The backend
/// gives each code away once, so every use has an id: it is noted before the backend is asked, and goes into the save
/// together with what the code has given. Wherever the program ends, the player has that exactly once.
/// </summary>
public sealed class CodesModule : Module, ISaveable
{
    public const string CodesStateNameKey = "codes_state";
    const string CachedCodesKey = "cached_codes";
    const string OpenUsesKey = "open_uses";
    const string SaveKey = "codes";
    const string DoneKey = "done";
    const string LogTag = "TRZA.Codes";
    const string CodeField = "code=";
    const float PendingQueryTimeout = 5;

    /// <summary>The backend's answer to a code that is unknown or used.</summary>
    const long Refused = 1;

    readonly Manager client;
    readonly List<ICodesAdapter> coreCodesAdapterList = [];

    /// <summary>Those that wait for the next start. The save has them, too, for the client's own file may be lost.</summary>
    readonly List<BonusCode> cachedCodes;

    /// <summary>Uses by their codes, until the save has what they gave.</summary>
    readonly Dictionary<string, string> openUses;

    /// <summary>The uses that were carried out and are still noted somewhere.</summary>
    readonly HashSet<string> done = [];
    ISaveProvider? saves;
    ICodesAdapter? gameCodesAdapter;
    Task? linkRequest;

    public CodesModule(Manager client, JsonObject? saved, BonusCodePatternsConfig patterns)
    {
        (this.client, Validator) = (client, new(patterns));
        cachedCodes = ReadCached(saved);
        openUses = (saved.Get(OpenUsesKey) as JsonObject ?? []).ToDictionary(
            use => use.Key,
            use => use.Value.Scalar() ?? ""
        );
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
        JoinSave(VNGC.Features.GetFeature<SaveFeature>()?.SaveManager);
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
            new JsonObject
            {
                [CachedCodesKey] = WriteCached(),
                [OpenUsesKey] = new JsonObject(
                    openUses.Select(use => KeyValuePair.Create(use.Key, (JsonNode?)use.Value))
                ),
            }
        );

    public SaveData ToSaveData() =>
        new(
            SaveKey,
            new JsonObject
            {
                [DoneKey] = new JsonArray([.. done.Select(id => JsonValue.Create(id))]),
                [CachedCodesKey] = WriteCached(),
            }
        );

    static List<BonusCode> ReadCached(JsonNode? saved) =>
        [
            .. (saved.Get(CachedCodesKey) as JsonArray ?? [])
                .OfType<JsonObject>()
                .Select(data => new BonusCode(data.DeepClone().AsObject())),
        ];

    JsonArray WriteCached() => [.. cachedCodes.Select(code => code.Data.DeepClone())];

    void JoinSave(ISaveProvider? provider)
    {
        saves = provider;
        var saved = provider?.GetSaveDataByKey(SaveKey)?.Data;
        done.UnionWith((saved.Get(DoneKey) as JsonArray ?? []).Select(id => id.Scalar()).OfType<string>());
        cachedCodes.AddRange(ReadCached(saved).ExceptBy(cachedCodes.Select(code => code.Use), code => code.Use));
        provider?.AddSaveable(this);
    }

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
        if (NoteUse(text, out var use) is { Success: false } failure)
            return failure;
        var answer = await client.Network.RequestRedeemCode(text, use);
        if (!answer.Success)
        {
            if (answer.ErrorCode == Refused && openUses.Remove(text))
                client.SaveStates();
            return new(answer.ErrorCode, answer.ErrorMessage);
        }
        if (answer.Result.Get("action_data") is not JsonObject data)
            return FailCode.NetworkRequest.With("The answer does not say what the code does.");
        if (isFreshStart && Loop.Real.Now - asked > PendingQueryTimeout)
        {
            // the code is used up, so it must count; but the game has begun without it
            Logger.Log(LogTag, "CheckPendingQuery Timeout");
            isFreshStart = false;
        }

        var code = BonusCode.Of(data, use);
        if (isFreshStart || !Adapters.Any(adapter => adapter.RequiresRestart(code)))
        {
            var result = Apply([code]);
            ForgetDone().Forget();
            return result;
        }
        cachedCodes.Add(code);
        openUses.Remove(text);
        if (client.SaveStates() is { Success: false } unsaved)
        {
            cachedCodes.Remove(code);
            openUses[text] = use;
            return unsaved;
        }
        saves?.Save(SavePriority.Important);
        VNGC.Features.Alerts().AddAlert(new BonusRestartAlert());
        return default;
    }

    /// <summary>After a lost answer the same use is asked for again. Without a note the code would be lost with it.</summary>
    AsyncResult NoteUse(string text, out string use)
    {
        use = openUses.GetValueOrDefault(text, "");
        if (use.Length > 0 && !done.Contains(use))
            return default;
        openUses[text] = use = $"{Guid.NewGuid():N}";
        var noted = client.SaveStates();
        if (!noted.Success)
            openUses.Remove(text);
        return noted;
    }

    void CheckCachedCodes()
    {
        if (cachedCodes.Count == 0 && done.Count == 0)
            return;
        Apply(cachedCodes.FindAll(code => !done.Contains(code.Use)));
        // one that made no sense does not come again either
        done.UnionWith(cachedCodes.Select(code => code.Use));
        ForgetDone().Forget();
    }

    /// <summary>The notes go when the save has what their codes gave, and only then does the save forget them, too.</summary>
    async Task ForgetDone()
    {
        var saved = done.ToList();
        if (saves != null && await saves.ForceSaveAsync() is { Success: false })
            return;
        cachedCodes.RemoveAll(code => saved.Contains(code.Use));
        foreach (var (text, use) in openUses.ToList())
            if (saved.Contains(use))
                openUses.Remove(text);
        if (client.SaveStates().Success)
            done.ExceptWith(saved);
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
                done.Add(code.Use);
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
