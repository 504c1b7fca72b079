using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Codes;

/// <summary>
/// Redeems promo codes, typed or from the link that started the game, and has the adapters carry them out. The backend
/// gives each code away once, so every use is noted before the backend is asked, and goes into the save together with
/// what the code has given. Wherever the program ends, the player has that exactly once.
/// </summary>
public sealed class CodesModule : Module, ISaveable
{
    public const string CodesStateNameKey = "codes_state";
    const string CachedCodesKey = "cached_codes";
    const string OpenUsesKey = "open_uses";
    const string SaveKey = "codes";
    const string DoneKey = "done";
    const string SpentKey = "spent";
    const string LogTag = "TRZA.Codes";
    const string CodeField = "code=";
    const float PendingQueryTimeout = 5;

    /// <summary>The backend's answer to a code that is unknown or used.</summary>
    public const long Refused = 1;

    readonly Manager client;
    readonly List<ICodesAdapter> coreCodesAdapterList = [];

    /// <summary>Noted in the client's own file and in the save, for either may be lost.</summary>
    readonly List<CodeUse> uses = [];

    /// <summary>The names of the codes that pay once and have paid this player, whatever the backend remembers.</summary>
    readonly HashSet<string> spent = new(StringComparer.OrdinalIgnoreCase);
    ISaveProvider? saves;
    ICodesAdapter? gameCodesAdapter;

    public CodesModule(Manager client, JsonObject? saved, BonusCodePatternsConfig patterns)
    {
        (this.client, Validator) = (client, new(patterns));
        ReadUses(saved);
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
        saves = VNGC.Features.GetFeature<SaveFeature>()?.SaveManager;
        ReadUses(saves?.GetSaveDataByKey(SaveKey)?.Data);
        saves?.AddSaveable(this);
        if (uses.Count > 0)
        {
            Apply(uses.FindAll(use => use.Code != null && !use.IsDone));
            ForgetDone().Forget();
        }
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
        return await Redeem(code, isTyped: true);
    }

    public void CodeActivated(BonusData bonusData)
    {
        if (bonusData.IsWorthShowing)
            VNGC.Features.Alerts().AddAlert(new BonusAlert(bonusData.ToBonusAlertContent()));
    }

    public override void OnResumeApplication() => CheckPendingBonusData(onResume: true).Forget();

    public override StateEntry ToSave()
    {
        var open = uses.Where(use => use is { Code: null, IsSaved: false, Text.Length: > 0 });
        return Entry(
            CodesStateNameKey,
            new JsonObject
            {
                [CachedCodesKey] = WriteCodes(uses.Where(use => !use.IsSaved)),
                [OpenUsesKey] = new JsonObject(open.Select(use => KeyValuePair.Create(use.Text, (JsonNode?)use.Id))),
            }
        );
    }

    public SaveData ToSaveData() =>
        new(
            SaveKey,
            new JsonObject
            {
                [DoneKey] = new JsonArray([.. uses.Where(use => use.IsDone).Select(use => JsonValue.Create(use.Id))]),
                [CachedCodesKey] = WriteCodes(uses.Where(use => !use.IsDone)),
                [SpentKey] = new JsonArray([.. spent.Select(name => JsonValue.Create(name))]),
            }
        );

    static JsonArray WriteCodes(IEnumerable<CodeUse> uses) =>
        [.. uses.Select(use => use.Code?.Data.DeepClone()).OfType<JsonNode>()];

    /// <summary>What the client's file and the save say of one use comes together.</summary>
    void ReadUses(JsonNode? notes)
    {
        foreach (var (text, id) in notes.Get(OpenUsesKey) as JsonObject ?? [])
            UseOf(id.Scalar() ?? "").Text = text;
        foreach (var data in (notes.Get(CachedCodesKey) as JsonArray ?? []).OfType<JsonObject>())
        {
            var code = new BonusCode(data.DeepClone().AsObject());
            UseOf(code.Use).Code = code;
        }
        foreach (var id in notes.Get(DoneKey) as JsonArray ?? [])
            UseOf(id.Scalar() ?? "").IsDone = true;
        foreach (var name in notes.Get(SpentKey) as JsonArray ?? [])
            spent.Add(name.Scalar() ?? "");
    }

    CodeUse UseOf(string id)
    {
        if (uses.Find(use => use.Id == id) is not { } found)
            uses.Add(found = new(id));
        return found;
    }

    /// <summary>The link is tried again at each return to the game, until the backend has answered it.</summary>
    async Task CheckPendingBonusData(bool onResume)
    {
        if (Adapters.Count == 0 || client.State.NativeDataAdapter.PendingQuery is not { } query)
            return;
        if (!query.Contains(CodeField))
            return;
        var answer = await Redeem(query.Replace(CodeField, ""), isFreshStart: !onResume);
        if (answer is { Success: true } or { ErrorCode: Refused })
            DesktopAdapter.LaunchLink = null;
    }

    /// <summary>Whoever asks for a code before it was answered gets the same answer.</summary>
    Task<AsyncResult> Redeem(string text, bool isTyped = false, bool isFreshStart = false)
    {
        var use = uses.Find(use => !use.IsWaiting && text.Equals(use.Text, StringComparison.OrdinalIgnoreCase));
        if (use == null)
        {
            // without a note the code would be lost together with its answer
            uses.Add(use = new($"{Guid.NewGuid():N}") { Text = text });
            if (client.SaveStates() is { Success: false } failure)
            {
                uses.Remove(use);
                return Task.FromResult(failure);
            }
        }
        use.IsTyped |= isTyped;
        if (use.Request.IsCompleted)
            use.Request = use.IsDone ? RedeemAnew(text, isTyped, isFreshStart) : Redeem(use, isFreshStart);
        return use.Request;
    }

    /// <summary>The last use ends first: until the save has it, its note is all that the player has.</summary>
    async Task<AsyncResult> RedeemAnew(string text, bool isTyped, bool isFreshStart) =>
        await ForgetDone() is { Success: false } failure ? failure : await Redeem(text, isTyped, isFreshStart);

    async Task<AsyncResult> Redeem(CodeUse use, bool isFreshStart)
    {
        var asked = Loop.Real.Now;
        var answer = await client.Network.RequestRedeemCode(use.Text, use.Id);
        // a code may have several names, and pays once under all of them
        var once = answer.Result.Bool("once") ? answer.Result.Text("name", use.Text) : "";
        var outcome = spent.Contains(once) ? AsyncResult.Failure(Refused, "The code has been used.") : answer.Outcome;
        if (!outcome.Success)
        {
            if (outcome.ErrorCode == Refused && uses.Remove(use))
                client.SaveStates();
            return outcome;
        }
        if (answer.Result.Get("action_data") is not JsonObject data)
            return FailCode.NetworkRequest.With("The answer does not say what the code does.");
        if (isFreshStart && Loop.Real.Now - asked > PendingQueryTimeout)
        {
            // the code is used up, so it must count; but the game has begun without it
            Logger.Log(LogTag, "CheckPendingQuery Timeout");
            isFreshStart = false;
        }

        var code = use.Code = BonusCode.Of(data, use.Id, once);
        if (!isFreshStart && Adapters.Any(adapter => adapter.RequiresRestart(code)))
            return KeepForNextStart(use);
        var result = Apply([use]);
        ForgetDone().Forget();
        return result;
    }

    AsyncResult KeepForNextStart(CodeUse use)
    {
        if (client.SaveStates() is { Success: false } unsaved)
        {
            use.Code = null;
            return unsaved;
        }
        saves?.Save(SavePriority.Important);
        if (use.IsTyped)
            VNGC.Features.Alerts().AddAlert(new BonusRestartAlert());
        return default;
    }

    /// <summary>The client forgets a use when the save has what it gave, and only then does the save forget it, too.</summary>
    async Task<AsyncResult> ForgetDone()
    {
        var done = uses.FindAll(use => use.IsDone);
        if (saves != null && await saves.ForceSaveAsync() is { Success: false } unsaved)
            return unsaved;
        done.ForEach(use => use.IsSaved = true);
        var written = client.SaveStates();
        if (written.Success)
            uses.RemoveAll(use => use.IsSaved);
        return written;
    }

    /// <summary>One alert tells of them all. A code that makes no sense costs only itself, and can be asked for again.</summary>
    AsyncResult Apply(List<CodeUse> answered)
    {
        AsyncResult result = default;
        BonusData sum = default;
        foreach (var use in answered)
            try
            {
                var code = use.Code.Needed();
                sum = Apply(use, code, sum);
                if (code.Once.Length > 0)
                    spent.Add(code.Once);
            }
            catch (FormatException e)
            {
                Logger.Warning(LogTag, e.Message);
                use.Code = null;
                result = FailCode.IncorrectPendingCode.With(e.Message);
            }
        CodeActivated(sum);
        return result;
    }

    BonusData Apply(CodeUse use, BonusCode code, BonusData soFar)
    {
        // the code may send the save away, and whoever fetches that must not do it again
        use.IsDone = true;
        try
        {
            return Adapters.Aggregate(soFar, (sum, adapter) => sum + adapter.ApplyCode(code));
        }
        catch
        {
            use.IsDone = false;
            throw;
        }
    }

    /// <summary>One use of a code, from before the backend is asked until the save has what it gave.</summary>
    sealed class CodeUse(string id)
    {
        public string Id => id;

        /// <summary>What was asked for; unknown once it has waited for a start.</summary>
        public string Text { get; set; } = "";

        /// <summary>The answer.</summary>
        public BonusCode? Code { get; set; }

        /// <summary>The player looks for an effect. A link works in silence.</summary>
        public bool IsTyped { get; set; }

        /// <summary>The adapters have carried it out.</summary>
        public bool IsDone { get; set; }
        public bool IsSaved { get; set; }

        /// <summary>For the next start.</summary>
        public bool IsWaiting => Code != null && !IsDone;

        public Task<AsyncResult> Request { get; set; } = Task.FromResult(default(AsyncResult));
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
