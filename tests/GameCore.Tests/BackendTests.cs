using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Sessions;

namespace Vendral.GameCore.Tests;

public sealed class BackendTests : IDisposable
{
    const string ApiKey = "the-api-key";
    const string Good = """{"a":1}""";

    readonly Stage stage = new();
    readonly Backend server = new();
    TRZAFilesFeature files = new();

    public BackendTests() => Network.Handler = server;

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData("cut")]
    [InlineData("cut and signed")]
    [InlineData("huge")]
    [InlineData("swelling")]
    [InlineData("malformed")]
    [InlineData("no object")]
    [InlineData("unusable")]
    [InlineData("Resources/../../../state.dic")]
    [InlineData("/Resources/b.json")]
    [InlineData(@"Resources/..\b.json")]
    public void A_bad_archive_is_refused_and_the_last_good_one_stays(string fault)
    {
        server.Offer(1, Zip(("Resources/a.json", Good)));
        Start();
        var before = Files.List();
        var sound = Zip(("Resources/a.json", "{}"));
        var archive = fault switch
        {
            "cut" or "cut and signed" => sound[..^10],
            "huge" => Zip(CompressionLevel.NoCompression, ("Resources/a.json", "{}" + new string(' ', 17 << 20))),
            "swelling" => Zip(("Resources/a.json", "{}" + new string(' ', 33 << 20))),
            "malformed" => Zip(("Resources/a.json", "{}"), ("Resources/b.json", "{\"b")),
            "no object" => Zip(("Resources/a.json", "[]")),
            "unusable" => Zip(("Resources/a.json", """{"a":"one"}""")),
            _ => Zip(("Resources/a.json", "{}"), (fault, "{}")),
        };
        server.Offer(2, archive, signed: fault == "cut" ? sound : archive);

        var client = Start();

        Assert.Equal(Good, files.TextByName("a.json"));
        Assert.Equal(new(1, 0), client.Manager?.FilesModule.ActiveVersion);
        Assert.Equal(before, Files.List());

        // what is refused is not fetched again, unless it has not come whole
        var downloads = server.Downloads;
        client.OnAppQuit();
        Start();
        Assert.Equal(fault is "cut" or "huge" ? downloads + 1 : downloads, server.Downloads);
    }

    [Fact]
    public void Files_that_are_numbered_as_the_shipped_ones_are_no_offer()
    {
        server.Offer(0, Zip(("Resources/a.json", Good)));

        Start();

        Assert.Equal(("", 0), (files.TextByName("a.json"), server.Downloads));
    }

    [Fact]
    public void A_changed_file_is_not_served_and_comes_again()
    {
        server.Offer(1, Zip(("Resources/a.json", Good)));
        var path = Start().PathToFile("a.json").Needed();
        Assert.Equal(Good, FilesModule.DecodeFileByPath(path));
        Files.Write(path, Files.ReadText(path)!.Replace("eyJ", "eyK"));
        Assert.Equal("", files.TextByName("a.json"));

        Start();

        Assert.Equal(Good, files.TextByName("a.json"));
    }

    [Fact]
    public void A_downloaded_bundle_gives_its_files_by_a_part_of_their_name()
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
        using (var stream = zip.CreateEntry("Resources/props.zip").Open())
            stream.Write(Zip(("bills/first.txt", "Tonight"), ("bills/tax.json", """{"store_tax":2}""")));
        server.Offer(1, archive.ToArray());
        Start();

        Assert.Equal("Tonight", files.GetAssetFromBundleByName<string>("props.zip", "Bills"));
        Assert.Equal(2, files.GetAssetFromBundleByName<PurchaserSegments>("props.zip", "tax")?.StoreTax);
        Assert.Null(files.GetAssetFromBundleByName<byte[]>("props.zip", "last"));
        Assert.Null(files.GetAssetFromBundleByName<byte[]>("../props.zip", "first"));
    }

    [Fact]
    public void A_return_to_the_game_checks_again_and_tells_the_backend_what_it_asks_for()
    {
        var client = Start();
        server.Say("""{ "q": { "need_forced_update": true, "need_appinfo": true } }""");

        client.OnAppResumed();
        stage.Until(() => server.Forms[^1].ContainsKey("app_url"));

        Assert.True(client.NeedForceUpdate);
        Assert.DoesNotContain("first", server.Forms[^2].Keys);
    }

    [Fact]
    public void Fields_keep_their_order_and_secrets_stay_out_of_the_log()
    {
        server.Offer(1, Zip(("Resources/a.json", Good)));
        var agreement = Start().SignUpPrivacyPolicy("7", null);
        stage.Until(() => agreement.IsCompleted);

        Assert.Equal(
            [
                "rza_version os rev session_id",
                "first force_files ver player_group rza_version trza_key app_id udid res rev and mods os session_id",
                "rza_version game_player_id trza_key app_id udid rand_key key os rev session_id",
            ],
            server.Forms.Select(form => string.Join(' ', form.Keys))
        );
        var log = string.Join('\n', stage.Lines);
        Assert.Contains("privacy/agreement", log);
        string[] secrets = [ApiKey, NetworkBehaviour.Server.Secret, server.Forms[2]["key"], server.Hash];
        Assert.All(secrets, secret => Assert.DoesNotContain(secret, log));
    }

    [Fact]
    public void The_state_file_gives_back_its_entries_and_no_other_class()
    {
        StateEntry[] entries = [new("state", "{}"), new("store", "\"ящик\"")];
        var file = StateRecords.Write(entries);
        Assert.Equal(entries, StateRecords.Read(file));

        Files.Write(
            StateFile.Name,
            Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(file).Replace("TRZA.", "Evil."))
        );
        Start();

        Assert.Contains("SerializationException in TRZA", Assert.Single(stage.Errors));
        Assert.DoesNotContain("ver", server.Forms[0].Keys);
    }

    [Theory]
    [InlineData(0, 0, 9, PurchaserType.NEWBIE)]
    [InlineData(5, 2, 2, PurchaserType.POORGUY)]
    [InlineData(5, 3, 3, PurchaserType.MINNOW)]
    [InlineData(25, 1, 11, PurchaserType.DOLPHIN)]
    [InlineData(25, 1, 12, PurchaserType.MINNOW)]
    public void Segments_follow_the_largest_purchase_and_sink_in_sleep(
        double price,
        int boughtOn,
        int day,
        PurchaserType type
    )
    {
        var segments = RemoteParameters.Read<PurchaserSegments>(
            Json.Parse(
                """
                {
                  "purchasers": [
                    { "id": 2, "min_purchase": 1 }, { "id": 3, "min_purchase": 5 },
                    { "id": 4, "min_purchase": 5, "min_days": 3 }, { "id": 5, "min_purchase": 20 }
                  ],
                  "drop_after_sleep_types": [4, 5], "drop_sleep_time": 864000
                }
                """
            )
        );
        var record = new PurchaseRecord();
        record.AddPurchase(price, boughtOn * 86400);

        segments.CheckSleepMode(record, day * 86400);
        segments.CheckSleepMode(record, day * 86400);

        Assert.Equal(type, segments.GetPurchaserType(record, day * 86400));
    }

    [Theory]
    [InlineData(true, PurchaseModuleType.Xsolla, 1)]
    [InlineData(false, PurchaseModuleType.Store, 2)]
    public async Task The_choice_of_a_module_holds_if_that_works(bool works, PurchaseModuleType selected, int questions)
    {
        var state = new State(new(), new DesktopAdapter(""), null)
        {
            Modules = [new Till(PurchaseModuleType.Store, true), new Till(PurchaseModuleType.Xsolla, works)],
        };
        var asked = 0;
        var modules = new PurchaseModules(state, () => Task.FromResult<PurchaseModuleType?>(PurchaseModuleType.Xsolla));
        modules.OnSelectedPurchaseModuleChanged += () => asked++;

        Assert.True((await modules.Initialize([], "7")).Success);
        await modules.OnTryToSelectPurchaseModule(force: false);
        await modules.OnTryToSelectPurchaseModule(force: false);

        Assert.Equal((selected, questions), (modules.Selected?.Type, asked));
    }

    [Fact]
    public async Task Only_a_purchase_that_succeeds_counts_for_the_segment()
    {
        var early = await new TRZAFeature(new(), new AppEvents()).BuyProduct(new(), "7");
        Assert.Equal((long)FailCode.NotInitializedProperly, early.ErrorCode);
        var client = Start(new TillConfig());

        await client.BuyProduct(new() { IapName = "sold out", DollarEquivalent = 49.99 }, "7");
        Assert.Equal(PurchaserType.NEWBIE, client.GetPurchaserType());
        await client.BuyProduct(new() { DollarEquivalent = 4.99 }, "7");
        await client.BuyProduct(new() { DollarEquivalent = .99 }, "7");

        Assert.Equal(PurchaserType.MINNOW, client.GetPurchaserType());
        Assert.Equal(
            """{"max_purchased_price":4.99,"last_purchase_timestamp":0}""",
            client.GenerateSaveData()?.ToJsonString()
        );
    }

    TRZAFeature Start(params List<ModuleConfig> modules)
    {
        var config = new TRZAFeatureConfig
        {
            TrzaConfiguration = new()
            {
                ApiKey = ApiKey,
                VerboseLogging = true,
                VersionCheckOnResume = true,
                Modules = modules,
            },
        };
        var client = new TRZAFeature(config, new AppEvents());
        var features = new FeatureStorage(client, files = new(), new SessionsFeature());
        features
            .Initialize(
                new()
                {
                    CheckDownloadedFiles = texts =>
                        Task.FromResult(texts.Values.Select(text => Json.Parse(text)["a"]?.GetValue<int>()).ToList()),
                }
            )
            .Forget();
        stage.Until(() => client.InitState == InitializeState.Initialized);
        WayBack.Current.Arrive();
        return client;
    }

    static byte[] Zip(params (string Name, string Text)[] entries) => Zip(CompressionLevel.Fastest, entries);

    static byte[] Zip(CompressionLevel level, params (string Name, string Text)[] entries)
    {
        var archive = new MemoryStream();
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
            foreach (var (name, text) in entries)
                using (var stream = zip.CreateEntry(name, level).Open())
                    stream.Write(Encoding.UTF8.GetBytes(text));
        return archive.ToArray();
    }

    sealed class Backend : HttpMessageHandler
    {
        public readonly List<OrderedDictionary<string, string>> Forms = [];
        public string Hash = "";
        public int Downloads;
        byte[] archive = [];
        JsonObject answer = [];

        public void Say(string response) => answer = Json.Parse(response);

        public void Offer(int version, byte[] sent, byte[]? signed = null)
        {
            (archive, Hash) = (sent, Sign(signed ?? sent));
            answer = Json.Parse(
                $$"""
                { "q": { "files": {
                  "version": {{version}}, "hash": "{{Hash}}", "zip": "http://backend.local/a.zip",
                  "resources_list": [{ "filename": "a.json", "hash": "{{Sign(Encoding.UTF8.GetBytes(Good))}}" }]
                } } }
                """
            );
        }

        protected override async Task<HttpResponseMessage> SendAsync(
            HttpRequestMessage request,
            CancellationToken token
        )
        {
            if (request.Content == null)
            {
                Downloads++;
                return new() { Content = new ByteArrayContent(archive) };
            }
            var fields = (await request.Content.ReadAsStringAsync(token)).Split('&').Select(field => field.Split('='));
            Forms.Add(new(fields.Select(field => KeyValuePair.Create(field[0], field[1]))));
            return new() { Content = new StringContent($$"""{ "response": {{answer.ToJsonString()}} }""") };
        }

        static string Sign(byte[] content) => Security.GetMD5Hash("c0ffee", NetworkBehaviour.Server.Secret, content);
    }

    sealed class TillConfig : ModuleConfig
    {
        public override Module CreateModule(Manager client, Func<string, JsonObject?> saved) =>
            new Till(PurchaseModuleType.Store, true);
    }

    sealed class Till(PurchaseModuleType type, bool works) : PurchasesModule
    {
        public override PurchaseModuleType Type => type;
        public override bool Initialized => works;

        public override Task<AsyncResult> Initialize(
            IReadOnlyList<PurchaseTRZAItem> items,
            string playerId,
            bool isRepeated
        ) => Task.FromResult(new AsyncResult(works ? 0 : -1, null));

        public override Task<AsyncResult<IReadOnlyList<PurchaseTRZAItem>>> GetProductsInfo(string playerId) =>
            throw new NotSupportedException();

        public override Task<AsyncResult<PurchaseAnswer>> PurchaseItem(
            PurchaseTRZAItem item,
            string playerId,
            string? discountOfferIap
        ) =>
            Task.FromResult<AsyncResult<PurchaseAnswer>>(
                item.IapName == "sold out" ? new(8, null) : new(new PurchaseAnswer(false))
            );

        public override void ProcessPendingProducts(Block<string> onPending) => throw new NotSupportedException();

        public override Task<AsyncResult> CompletePendingProduct(PurchaseTRZAItem item) =>
            throw new NotSupportedException();

        public override Task<AsyncResult> RestorePurchases() => throw new NotSupportedException();
    }
}
