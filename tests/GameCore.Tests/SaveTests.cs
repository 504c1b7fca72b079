/*
 * Runs the whole set of features through saving and loading. Start boots the game on the current
 * Stage's files and pumps frames until the save feature is initialized, so documents must be put
 * in place before it. Words such as "whole", "damaged", "empty" and "foreign" are turned into
 * bytes by Bytes and describe both files and the answers of a save service. Counter counts how
 * often a document is gathered, and Elsewhere plays a save service whose behaviour is read from
 * its text.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

/// <summary>The save as all features write and read it.</summary>
public sealed class SaveTests : IDisposable
{
    /// <summary>
    /// Start writes the same text to the game's key file, so the game and this class can read each
    /// other's documents.
    /// </summary>
    const string Key = "0123456789abcdef0123456789abcdef8516ac99";
    static readonly BlowFishSaveCodec codec = new(Key);

    /// <summary>Entries that a start may change: time, sessions, what the computer allows.</summary>
    static readonly string[] measuredAnew = ["chrnmtr", "crdfts", "lcl_ntfctns"];

    readonly Stage stage = new();
    readonly List<string> told = [];
    /// <summary>
    /// Null until Start has run.
    /// </summary>
    SaveFeature save = null!;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Every_entry_comes_back_as_it_was_saved()
    {
        Start();
        // Every value is altered first, so an entry that merely fell back to its default would be
        // noticed.
        var changed = Entries(Other);
        var version = new JsonObject { ["version"] = new PInt(2).ToString() };
        // The second stage has to exist before the document is written, so that the second Start
        // finds it there.
        using var next = new Stage();
        Files.Write(LocalSaveStorage.FileName, codec.EncodeSave(new(version, changed, new())).Data);

        Start();

        Assert.Equal($"{Copy(changed, Plain)}", $"{Entries(Plain)}");
    }

    /// <summary>
    /// The columns are the main document, the last validated copy, the status, the titles of the
    /// alerts shown, and whether the player is recognised. A copy counts when the main document is
    /// missing or unusable.
    /// </summary>
    [Theory]
    [InlineData("whole", "", "Valid", "", true)]
    [InlineData("", "", "NotFound", "", false)]
    [InlineData("damaged", "whole", "Valid", "A torn page", true)]
    [InlineData("empty", "whole", "Valid", "A torn page", true)]
    [InlineData("", "whole", "Valid", "A torn page", true)]
    [InlineData("damaged", "", "Corrupted", "An unreadable script", false)]
    [InlineData("damaged", "damaged", "Corrupted", "An unreadable script", false)]
    [InlineData("foreign", "", "Valid", "Another edition", false)]
    [InlineData("foreign", "whole", "Valid", "Another edition", true)]
    public void The_game_starts_with_the_best_document_there_is(
        string newest,
        string copy,
        string status,
        string title,
        bool isKnown
    )
    {
        Put(LocalSaveStorage.FileName, newest);
        Put(LocalSaveStorage.LastValidatedName, copy);

        Start();

        Assert.Equal(status, $"{save.SaveStatus}");
        Assert.Equal(title, string.Join(", ", told));
        Assert.Equal(isKnown, !save.SaveManager!.IsFirstLaunch);
        // A main document that is present but unusable is put aside under this name; a missing or
        // whole one leaves nothing there.
        Assert.Equal(newest is "damaged" or "empty" or "foreign", Files.Exists("set-aside/1/main.state"));
    }

    [Fact]
    public void Requests_are_bundled_and_held_back()
    {
        Start();
        var provider = save.SaveManager!;
        var counter = new Counter();
        provider.AddSaveable(counter);
        // Adding the same object twice must count once, or the checks for one save would see two.
        provider.AddSaveable(counter);
        // Requests made before PostInit lead to no save.
        Ask(0, provider.TryToSave);
        save.PostInit();
        // Drops whatever PostInit itself may have saved.
        counter.Saves = 0;

        // Three requests before the next frame give one save. Those that follow at once are held
        // back, while Flush does not wait.
        Ask(1, provider.TryToSave, () => provider.Save(SavePriority.Important), () => provider.Save(default));
        Ask(0, provider.TryToSave);
        Ask(0, () => provider.Save(default));
        Ask(1, save.Flush);
        stage.Run(60);
        Ask(1, provider.TryToSave);
        Assert.True(provider.RegisterSaveBlocker(this));
        // The second registration of the same blocker is refused, and one removal is enough to
        // lift it. While it is there, not even an important request saves.
        Assert.False(provider.RegisterSaveBlocker(this));
        Ask(0, () => provider.Save(SavePriority.Important));
        provider.UnregisterSaveBlocker(this);
        // 299 seconds are not enough for a save by the clock, and 2 more bring one. A save during
        // the 60 seconds between would show in the next Ask, since the counter is cleared after
        // each check.
        Ask(0, () => save.Tick(299));
        stage.Run(60);
        Ask(1, () => save.Tick(2));
        // another document than the present one must not be written over by the next
        Ask(0, () => save.Save(new() { SaveOverride = codec.DecodeSave(new(Bytes("whole"))) }));
        Ask(0, () => save.Save());

        void Ask(int saves, params Action[] requests)
        {
            foreach (var request in requests)
                request();
            // A short run gives bundled requests the time to be carried out before they are
            // counted.
            stage.Run(.01f);
            Assert.Equal(saves, counter.Saves);
            counter.Saves = 0;
        }
    }

    /// <summary>
    /// The service's text sets its behaviour: the first word says whether it is preferred or which
    /// side the player picks, and a final "empty" makes its loading fail.
    /// </summary>
    [Theory]
    [InlineData("whole", "none", "Valid None local")]
    [InlineData("whole", "preferred", "Valid None service")]
    [InlineData("whole", "preferred empty", "Valid None local")]
    [InlineData("whole", "UserSelectedService", "Valid UserSelectedService service")]
    [InlineData("whole", "UserSelectedService empty", "Valid UserSelectedService local")]
    [InlineData("whole", "UserSelectedLocal", "Valid UserSelectedLocal local")]
    [InlineData("damaged", "none", "Valid None service")]
    [InlineData("damaged", "none empty", "Corrupted None local")]
    [InlineData("", "none empty", "NotFound None ")]
    public async Task One_of_several_documents_counts(string local, string service, string expected)
    {
        var here = local.Length > 0 ? codec.DecodeSave(new(Bytes(local))) : null;

        var result = await new SaveLoader(null).Load(here, [new Elsewhere(service)]);

        // Both documents may be decoded from equal content, so comparison with the local object
        // tells whose it is. Null comes first, because a missing local document is null as well.
        var whose =
            result.Save == null ? ""
            : result.Save == here ? "local"
            : "service";
        Assert.Equal(expected, $"{result.Status} {result.SelectionType} {whose}");
    }

    void Start()
    {
        GameCoreContent.Register();
        Network.Handler = new NoServer();
        // The key has to be on disk before the features that use it are built.
        Files.Write("main.state.key", Key);
        GCConfig config = new(new(), [new ChronometerFeatureConfig { Enabled = true }]);
        VNGC.InternalInit(new FeatureStorageBuilder(config, VNGC.AppEvents).Build());
        // Subscribed before initialization, because alerts about a bad document appear while the
        // game starts.
        VNGC.Features.Alerts().OnAlertShow += a => told.Add(((ErrorAlert)a).Title);
        var canvas = Templates.Build<CoreCanvasController>("ui/core/CoreCanvas");
        VNGC.Initialize(new() { ScreensFeatureInitOptions = new(canvas.ClansRoot, canvas.CoreRoot) }).Forget();
        save = VNGC.Features.GetFeature<SaveFeature>()!;
        // At most 600 frames, so that a start which hangs ends in a failed check and not in an
        // endless loop.
        for (var frames = 0; save.InitState != InitializeState.Initialized && frames < 600; frames++)
            Loop.Frame();
    }

    static void Put(string file, string state)
    {
        // An empty state writes no file at all, unlike "empty", which writes one without bytes.
        if (state.Length > 0)
            Files.Write(file, Bytes(state));
    }

    static byte[] Bytes(string state)
    {
        // Version 1 makes a readable document "foreign"; the others carry 2.
        var version = new PInt(state == "foreign" ? 1 : 2).ToString();
        var bytes = codec.EncodeSave(new(new() { ["version"] = version }, [], new())).Data.ToArray();
        // One flipped bit in the middle is enough to count as damage.
        if (state == "damaged")
            bytes[bytes.Length / 2] ^= 1;
        return state == "empty" ? [] : bytes;
    }

    JsonObject Entries(Func<JsonValue, JsonNode?> change)
    {
        var entries = Copy(save.GenerateSave().Features, change)!.AsObject();
        foreach (var key in measuredAnew)
            entries.Remove(key);
        return entries;
    }

    /// <summary>
    /// Builds a new tree, since a JsonNode can have just one parent. Values pass through the given
    /// function, while names and nesting stay.
    /// </summary>
    static JsonNode? Copy(JsonNode? node, Func<JsonValue, JsonNode?> change) =>
        node switch
        {
            JsonObject o => new JsonObject(o.Select(m => KeyValuePair.Create(m.Key, Copy(m.Value, change)))),
            JsonArray a => new JsonArray([.. a.Select(e => Copy(e, change))]),
            JsonValue value => change(value),
            _ => null,
        };

    /// <summary>
    /// The new value keeps its form so the feature can still read it: true becomes false, 7 becomes
    /// 8, a PLong text holds the next number, and "abc" becomes "abc?".
    /// </summary>
    static JsonNode? Other(JsonValue value) =>
        value.GetValueKind() switch
        {
            JsonValueKind.True => false,
            JsonValueKind.False => true,
            JsonValueKind.Number => value.GetValue<int>() + 1,
            _ => PLong.TryParse($"{value}", out var number) ? new PLong(number + 1).ToString() : $"{value}?",
        };

    /// <summary>Saved numbers look different each time.</summary>
    static JsonNode? Plain(JsonValue value) =>
        PLong.TryParse(value.Scalar(), out var number) ? number.Value : value.DeepClone();

    sealed class Counter : ISaveable
    {
        public int Saves;

        public SaveData ToSaveData()
        {
            // Asked once for each document that is put together, so the count equals the number of
            // saves.
            Saves++;
            return new("counter", null);
        }
    }

    sealed class Elsewhere(string answer) : ISaveService, ISupportsResolution
    {
        public bool Active => true;
        public bool PreferOverLocal => answer.StartsWith("preferred");
        public SaveLocationType LocationType => SaveLocationType.External;
        public SaveServiceLoadPriority LoadPriority => SaveServiceLoadPriority.Exchange;
        public bool CanResolve => answer.StartsWith("User");

        /// <summary>
        /// The first word must be a name of the enum. CanResolve is true just for texts that begin
        /// with "User".
        /// </summary>
        public Task<SaveSelectionType> Resolve(Save local) =>
            Task.FromResult(Enum.Parse<SaveSelectionType>(answer.Split(' ')[0]));

        public Task<AsyncResult> Save(Save save) => Task.FromResult(default(AsyncResult));

        public Task<AsyncResult<Save>> Load(SaveLoadOptions options) =>
            Task.FromResult(
                answer.EndsWith("empty")
                    ? AsyncResult<Save>.Failure(-1, null)
                    : new(codec.DecodeSave(new(Bytes("whole"))))
            );
    }
}
