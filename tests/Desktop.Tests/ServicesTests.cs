/*
 * Plays through the services around the game: news, rating, save exchange, cloud, sign-in,
 * updates, other games, purchases and advertisements. Each test steers one visit, sets the answers
 * of the outside world through StandIns, the local server or Network.Handler, and then reads
 * balances, files, nodes on the stage and log lines. Many tests restart or kill the game midway,
 * because what counts is what survives on disk. Answers have to be set before the start or click
 * that asks for them.
 */
using System.Net;
using System.Text.Json.Nodes;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Ads;
using Vendral.GameCore.Features.AppUpdate;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Rate;
using Vendral.GameCore.Features.SaveExchange;
using Vendral.GameCore.Features.Social;
using Vendral.GameCore.Features.VNGames;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Widgets;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Desktop.Tours.CodesTour;
using static Vendral.Desktop.Tours.ServicesTour;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class ServicesTests : IDisposable
{
    /// <summary>
    /// xUnit creates the class anew for each test, so no two tests share a visit, and Dispose ends
    /// it after each.
    /// </summary>
    readonly Visit visit = new(profile: Profiles.Everything);

    /// <summary>
    /// Looked up at each use, so that after a restart the feature registered at that moment is
    /// asked.
    /// </summary>
    static RateFeature Rate => VNGC.Features.Need<RateFeature>();
    static SaveExchangeFeature Exchange => VNGC.Features.Need<SaveExchangeFeature>();

    public void Dispose() => visit.Dispose();

    [Fact]
    public void The_gifts_for_news_and_rating_are_paid_once_whenever_the_game_is_killed()
    {
        visit.SeesServices = true;
        visit.OpenHub();
        var before = Owned(Hard);
        Kill();
        Meet(visit, "news/confirmButton");
        // Escape does not settle the news: after the restart it is up again, and nothing has been
        // paid so far.
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(1);
        visit.Restart();
        Meet(visit, "news/confirmButton");
        Click(visit, "news/confirmButton");
        // The kill follows the click at once, so both the 20 and the fact that the news was seen
        // must already be saved. A lost payment would leave the balance at +0, and forgotten news
        // would show up again.
        Kill();
        Assert.Null(visit.Stage.Find("news"));
        Assert.Equal(before + 20, Owned(Hard));

        Assert.Equal(RateRequestStatus.NotEnoughSessionTime, Rate.TryToOpenRate());
        StayUntilAsked(visit);
        Click(visit, "goodRateButton");
        // Leaving this way and being killed brings the question back, so the good rating is
        // clicked twice in all. The final balance of +40 is 20 for the news and 20 for the rating,
        // which shows that the second click did not pay again.
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.1f);
        Kill();
        StayUntilAsked(visit);
        Click(visit, "goodRateButton");
        Click(visit, "notNowButton");
        Assert.Equal(before + 40, Owned(Hard));
        // The refusal now has another reason than before: the session is long enough, but a rating
        // has just been given.
        Assert.Equal(RateRequestStatus.NotEnoughTimePassedAfterPreviousRate, Rate.TryToOpenRate());
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void The_gift_for_news_is_paid_also_when_it_is_written_as_an_object()
    {
        visit.SeesServices = true;
        // Sent before the hub opens, so that the first start already meets this file. Its rewards
        // are an object with a named entry where a list could stand, and the 7 must still be paid.
        visit.Send(
            new Dictionary<string, string>
            {
                [AppUpdateFeatureParams.FileName] = """
                {
                  "show_new_update_alert": true, "show_new_update_alert_for_new_users": true,
                  "rewards": {"first": {"reward_type": 0, "currency": 1, "amount": 7}}
                }
                """,
            }
        );
        visit.OpenHub();
        Meet(visit, "news/confirmButton");
        var before = Owned(Hard);

        Click(visit, "news/confirmButton");

        Assert.Equal(before + 7, Owned(Hard));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_newcomer_gets_the_news_and_its_gift_only_after_the_tutorial()
    {
        visit.SeesServices = true;
        visit.Start();
        visit.WaitForGame();
        Meet(visit, "canvasRoot/applyButton");
        Assert.Null(visit.Stage.Find("news"));
        // A kill in the middle of the tutorial must not count as having finished it; the lessons
        // are followed from the apply button again.
        visit.Restart(isKilled: true);
        visit.WaitForGame();
        TutorialTour.Follow(visit, "applyButton", "fakeTarget", "fakeTarget");
        visit.Decide(Game.Battle.Flow.BattleResult.Win);
        BattleTour.Leave(visit, "result");
        TutorialTour.LearnTheHub(visit);
        // Escape is pressed twice, after .6 seconds each time, to clear the way before the news is
        // awaited.
        for (var page = 0; page < 2; page++)
        {
            visit.Stage.Run(.6f);
            visit.Stage.Press(Key.Escape);
        }

        Meet(visit, "news");
        var before = Owned(Hard);
        Click(visit, "news/confirmButton");
        Assert.Equal(before + 20, Owned(Hard));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_packed_save_comes_back_and_the_replaced_one_is_kept()
    {
        visit.OpenHub();
        // The balance at the time of packing is what must come back. The 25 taken later mark the
        // save that is to be replaced, so the two can be told apart.
        var packed = Owned(Hard);
        Click(visit, "settingsButton");
        Enter(visit, "PACKUP");
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Click(visit, "settingsButton");
        Enter(visit, "CURTAINUP");
        Click(visit, "bonusAlert/takeButton");
        Assert.Equal(packed + 25, Owned(Hard));

        Enter(visit, "UNPACK");
        // A cancelled unpacking leaves the current balance alone, and the code can be entered
        // again.
        Click(visit, "cancelButton");
        Enter(visit, "UNPACK");
        Assert.Equal(packed + 25, Owned(Hard));
        Click(visit, "okButton");
        // The first consent does not end the game yet; the accept button that follows does. The
        // unpacked balance is then read after a new start.
        Assert.False(visit.HasQuit);
        Click(visit, "acceptButton");
        Assert.True(visit.HasQuit);
        Kill();
        Assert.Equal(packed, Owned(Hard));
        Assert.True(Files.Exists(LocalSaveStorage.ReplacedName));
        // The secret that encodes exchanged saves must not turn up in the log.
        Assert.DoesNotContain(visit.Stage.Lines, line => $"{line}".Contains(ServerSettings.Of("exchange").Secret));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void Two_imports_at_once_keep_the_players_own_save_aside()
    {
        visit.OpenHub();
        var saves = VNGC.Features.Need<SaveFeature>();
        // Saving first puts the player's own state on disk, and its bytes are noted before the
        // balance is changed to make a foreign save.
        ArenaTour.Await(visit, saves.SaveManager.Needed().ForceSaveAsync());
        var own = Files.Read(LocalSaveStorage.FileName);
        visit.State.CurrenciesState.SetCurrency(Hard, 7);
        var foreign = saves.GenerateSave();

        var imports = ArenaTour.Await(visit, Task.WhenAll(saves.Replace(foreign), saves.Replace(foreign)));

        // The first import wins and the second is turned away. Had both run, the second would have
        // set the first foreign save aside in place of the player's own.
        Assert.Equal([true, false], imports.Select(import => import.Success));
        Assert.Equal(own, Files.Read(LocalSaveStorage.ReplacedName));
    }

    [Fact]
    public void An_import_that_is_not_a_whole_save_changes_nothing()
    {
        visit.OpenHub();
        // Built with the secret of the exchange, so that a save it encodes is readable and each
        // case below differs from a good one in a single respect.
        var codec = new TravelCodec(ServerSettings.Of("exchange").Secret);
        var save = VNGC.Features.Need<SaveFeature>().GenerateSave();
        var whole = codec.Encode(save);
        Assert.Equal(404, ArenaTour.Await(visit, Exchange.ImportSave("nobody's")).ErrorCode);
        var own = Files.Read(LocalSaveStorage.FileName);
        (byte[] Body, string Reason)[] answers =
        [
            ([], "empty file received"),
            ("<html/>"u8.ToArray(), "Failed to unzip save"),
            (Zip(whole)[..^40], "Failed to unzip save"),
            (Zip(new(whole.Data[..^64])), "The save cannot be read."),
            (Zip(new TravelCodec("another server's").Encode(save)), "The save cannot be read."),
            (Zip(codec.Encode(new("""{"gm":{"version":"from the future"}}"""))), "The save cannot be read."),
            (Zip(new(new byte[TravelCodec.MostBytes + 1])), "The save is too large."),
        ];
        // The cases go from the outside in: no bytes, no zip, a zip cut short, then zips that open
        // but hold data that is cut short, encoded with another secret, of an unknown version, or
        // one byte over the limit.
        foreach (var (body, reason) in answers)
        {
            Network.Handler = new Answering(body);
            Assert.Equal(reason, ArenaTour.Await(visit, Exchange.ImportSave("trunk")).ErrorMessage);
        }
        Assert.False(visit.HasQuit);
        Assert.Equal(own, Files.Read(LocalSaveStorage.FileName));
        // Refused imports must not leave saving blocked, so an ordinary save has to succeed
        // afterwards.
        Assert.True(
            ArenaTour.Await(visit, VNGC.Features.Need<SaveFeature>().SaveManager.Needed().ForceSaveAsync()).Success
        );

        static byte[] Zip(EncodedSave save) => Zipper.Zip(save, Device.Clock.GetUtcNow());
    }

    [Fact]
    public void The_cloud_serves_a_computer_with_another_key_but_never_a_damaged_save()
    {
        visit.OpenHub();
        var early = Files.Read(LocalSaveStorage.FileName);
        var before = Owned(Hard);
        VNGC.Features.Need<GameCore.Features.CoreDefaults.CoreDefaultsFeature>()
            .GameAdapter.Needed()
            .AddHardCurrency(7);
        // The hour and the quitting bring the raised balance to the cloud folder, while the bytes
        // in early still hold the balance from before the 7 were added.
        visit.Pass(TimeSpan.FromHours(1));
        Device.Quit();
        var cloud = Files
            .List("cloud")
            .Select(name => $"cloud/{Path.GetFileName(name)}")
            .ToDictionary(name => name, Files.Read);

        // what cannot be read is not simply written over
        var damaged = cloud[FolderCloud.SaveFile].AsSpan(..^64).ToArray();
        Files.Write(FolderCloud.SaveFile, damaged);
        // The cloud copy has lost its last 64 bytes, so the game has to go on with the early local
        // save and its lower balance, and keep the damaged bytes under a name of their own.
        RestartWithLocalSave(visit, early);
        Meet(visit, "acceptButton");
        Click(visit, "acceptButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal(before, Owned(Hard));
        Assert.Equal(damaged, Files.Read(CloudSaveService.UnreadableName));

        // The game quits before the good copies are put back, so that its own writing cannot land
        // on top of them.
        Device.Quit();
        foreach (var (name, bytes) in cloud)
            Files.Write(name, bytes);
        // Without the local key files this is like another computer: the cloud save must be
        // readable by what lies in the cloud folder, which shows in the balance of before + 7.
        Files.Delete("main.state.key");
        Files.Delete("main.state.lastvalidated.key");
        RestartWithLocalSave(visit, null);
        Meet(visit, "restoreButton");
        Click(visit, "restoreButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal(before + 7, Owned(Hard));

        Assert.True(Files.Exists(FolderCloud.SaveFile));
        // The task is not awaited, so the file must be gone by the time the call returns.
        _ = VNGC.Features.Need<SaveFeature>().DeleteCloudSave();
        Assert.False(Files.Exists(FolderCloud.SaveFile));
    }

    [Fact]
    public void A_demanded_update_holds_the_start_only_where_it_can_be_had()
    {
        StandIns.All["version_check"].Needed()["need_forced_update"] = true;
        // An update is demanded but none can be had, so the hub must open all the same. Once one
        // is found, the restart has to stop at the update window.
        StandIns.All["update"] = "none";
        visit.OpenHub();

        StandIns.All["update"] = "found";
        visit.Restart();
        Meet(visit, "update/storeButton");
        visit.Stage.Run(3);
        Assert.False(visit.IsAt(RoutKeys.Hub.hubBattlePage));
        Assert.Contains(visit.Stage.Lines, line => $"{line}".Contains("Update started"));
    }

    [Fact]
    public void Who_cancels_the_sign_in_is_not_asked_again_and_has_no_cloud()
    {
        StandIns.All["sign_in"] = "cancel";
        visit.OpenHub();
        // Sign-in would succeed from here on, so still being signed out after the restart shows
        // that the player was not asked again.
        StandIns.All["sign_in"] = "accept";
        Kill();
        Assert.False(VNGC.Features.Need<SocialFeature>().IsAuthenticated);
        Assert.False(Files.Exists(FolderCloud.SaveFile));
    }

    [Fact]
    public void Other_games_are_named_in_the_language_of_the_moment_also_where_their_places_were_empty()
    {
        visit.OpenHub();
        // The fault is set before the settings open, so their first request for the games fails
        // and the places stay empty.
        visit.Server.Fail(ServerFault.Garbled, "games");
        Click(visit, "settingsButton");
        Assert.NotNull(visit.Stage.Find("game/placeholderTextContainer"));
        visit.Server.Mend();

        foreach (
            var (language, title) in new[]
            {
                ("ru", "Последний сухарь адмирала Чашкина"),
                ("en", "Admiral Teacup's Last Biscuit"),
            }
        )
        {
            // The settings are not opened again: the change of language alone has to fetch the
            // games, fill the empty places and set the titles.
            VNGC.Localization.CurrentLanguageCode = language;
            visit.Stage.Run(.5f);
            Assert.Equal(title, visit.Stage["game/title"].Need<Label>().Text);
            Assert.True(visit.Stage["game/button"].Need<Button>().Usable);
            Assert.Null(visit.Stage.Find("game/placeholderTextContainer"));
        }
    }

    [Fact]
    public void Of_very_many_other_games_the_settings_show_a_few()
    {
        // The ids differ throughout, so the cut from 2800 to 20 cannot come from dropping
        // duplicates.
        var games = Enumerable.Range(1, 2800).Select(id => new JsonObject { ["banner_id"] = id, ["link"] = "goose" });
        visit.OpenHub();
        StandIns.All["banners"] = new JsonArray([.. games]);
        Click(visit, "settingsButton");
        Assert.Equal(20, visit.Stage["otherGames"].Below<GameButton>().Count());
    }

    [Fact]
    public void Other_games_are_asked_for_three_times_and_their_icons_kept_for_a_week()
    {
        visit.OpenHub();
        visit.Server.Fail(ServerFault.Garbled, "games");
        Click(visit, "settingsButton");
        Assert.Equal(3, Asked("games/banners"));
        Assert.False(visit.Stage["game/button"].Need<Button>().Interactable);
        visit.Server.Mend();

        // The days add up over the restarts to 0, 2 and 8, and the downloads are counted in total.
        // On day 2 the kept icon still serves; on day 8 the week is over and a second download
        // follows.
        foreach (var (days, downloads) in new[] { (0, 1), (2, 1), (6, 2) })
        {
            visit.Restart(TimeSpan.FromDays(days));
            visit.WaitForGame();
            var games = VNGC.Features.Need<VNGamesFeature>();
            var banner = ArenaTour.Await(visit, games.LoadBanners())[0];
            // Two requests for one icon at the same time must share a download, or the first count
            // would be 2.
            Assert.All(
                ArenaTour.Await(visit, Task.WhenAll(games.LoadBanner(banner), games.LoadBanner(banner))),
                Assert.NotNull
            );
            Assert.Equal(downloads, Asked("games/icon"));
        }

        int Asked(string command) => visit.Server.Asked.Count(asked => asked == command);
    }

    [Theory]
    [InlineData(true, 1, 0)]
    [InlineData(false, 0, 1)]
    public void Restoring_purchases_asks_once_warns_of_a_failure_and_can_be_repeated(
        bool hasStore,
        int asked,
        int warned
    )
    {
        visit.OpenHub();
        // Taking the purchase modules away leaves no store to ask, so the warning must appear and
        // no restoring may be logged.
        if (!hasStore)
            typeof(TRZAFeature)
                .GetProperty(nameof(TRZAFeature.PurchaseModules))
                .Needed()
                .SetValue(VNGC.Features.TRZA(), null);
        Click(visit, "settingsButton");
        Click(visit, "aboutButton");
        Assert.Null(visit.Stage.Find("restorePurchasesButton"));
        Reveal("about", "restorePurchasesButtonObject");
        var button = visit.Stage["restorePurchasesButton"];
        var warning = VNGC.Localization.Get("VNGC_PURCHASES_RESTORE_ERROR");

        for (var round = 1; round <= 2; round++)
        {
            visit.Stage.Click("restorePurchasesButton");
            // The second click comes while the first is being handled and must not start another
            // request: with a store the log has 1 line after round one and 2 after round two.
            visit.Stage.Click("restorePurchasesButton");
            visit.Stage.Run(2);
            Assert.Equal(
                warned > 0,
                Scenes.All.SelectMany(Below).Any(node => node.ActiveInTree && node.Get<Label>()?.Text == warning)
            );
            // The loader has to finish first; then the content must be fully visible again, ready
            // for the next round.
            visit.Stage.Until(() => !button.Need<ButtonLoaderAnimator>().LoadingStarted);
            Assert.Equal(asked * round, visit.Stage.Lines.Count(line => $"{line}".Contains("Restoring purchases")));
            Assert.Equal(1, visit.Stage["restorePurchasesButton/content"].Need<Fade>().Alpha);
        }
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData("accept", "savedPanel", "reconnectButton")]
    [InlineData("cancel", "reconnectButton", "savedPanel")]
    public void The_hidden_block_of_the_settings_knows_whether_there_is_a_cloud(
        string signIn,
        string shown,
        string hidden
    )
    {
        StandIns.All["sign_in"] = signIn;
        visit.OpenHub();
        Click(visit, "settingsButton");
        Reveal("devModeController", "saveContainer");
        // With a sign-in the saved panel shows, without one the button to reconnect, and never
        // both.
        Assert.NotNull(visit.Stage.Find(shown));
        Assert.Null(visit.Stage.Find(hidden));
    }

    [Fact]
    public void Who_signs_in_with_another_account_leaves_or_begins_anew()
    {
        visit.OpenHub();
        VNGC.Features.Need<GameCore.Features.CoreDefaults.CoreDefaultsFeature>()
            .GameAdapter.Needed()
            .AddHardCurrency(7);
        var owned = Owned(Hard);
        // The game quits before its cloud files are exchanged for those of a stranger's account
        // without a save, which the next start then meets.
        Device.Quit();
        Files.Delete(FolderCloud.SaveFile);
        Files.Write("cloud/account.json", """{"id":"stranger","key":"his own"}""");
        visit.Restart(isKilled: true);
        Meet(visit, "cancelButton");
        Click(visit, "cancelButton");
        Assert.True(visit.HasQuit);
        // Declining ends the game but leaves the local save, so the same question comes at the
        // next start and can be answered otherwise.
        Assert.True(Files.Exists(LocalSaveStorage.FileName));

        visit.Restart(isKilled: true);
        Meet(visit, "okButton");
        Click(visit, "okButton");
        visit.WaitForGame();
        // The 7 added above help to tell the old balance from that of a new player, and the
        // unfinished tutorial confirms the new beginning.
        Assert.NotEqual(owned, Owned(Hard));
        Assert.False(visit.State.TutorialState.IsComplete);
        Assert.Empty(visit.Errors);
    }

    [Theory]
    [InlineData(100, 100)]
    [InlineData(101, -1)]
    public void A_rating_from_before_the_day_that_the_backend_names_is_forgotten(long resetAt, long kept)
    {
        StandIns.All["version_check"].Needed()["time_rating_reset"] = resetAt;
        visit.OpenHub();
        Rate.PrepareFromSave(new JsonObject { ["rtdt"] = 100, ["ltdt"] = -1 });
        var saved = Rate.GenerateSaveData();
        // A rating at 100 is kept when the reset is at 100, and ltdt stays at -1. With a reset at
        // 101 it is older, so rtdt becomes -1 and ltdt gets a positive value.
        Assert.Equal((kept, kept < 0), (saved.Long("rtdt"), saved.Long("ltdt") > 0));
    }

    [Fact]
    public void A_save_that_the_server_wants_is_sent_and_can_be_fetched_without_a_name()
    {
        StandIns.All["need_save"] = true;
        visit.OpenHub();
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Until(() => visit.Server.Asked.Contains("exchange/state/save"));
        visit.Stage.Run(1);
        // An empty name fetches the save that the server had asked for.
        Assert.True(ArenaTour.Await(visit, Exchange.ImportSave("")).Success);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_save_can_be_had_by_whatever_name_was_typed_for_it()
    {
        // Quotes, a tab, a backslash, a line break and letters beyond ASCII would break a name
        // that is not escaped the same way on export and import.
        const string Name = "Tom's \"best\"\t\\ save\n – лучший";
        visit.OpenHub();
        Assert.True(ArenaTour.Await(visit, Exchange.ExportCurrentSave(Name)).Success);
        Assert.True(ArenaTour.Await(visit, Exchange.ImportSave(Name)).Success);
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void Advertisements_are_loaded_anew_only_after_a_long_absence()
    {
        visit.OpenHub();
        var reloads = 0;
        VNGC.Features.Need<AdsFeature>().OnAfterResumeAdsReloadEnd += () => reloads++;
        // An absence of 29 minutes 50 seconds causes no reload and one of 30 minutes 10 seconds
        // causes one, so the limit lies between them.
        visit.Pass(TimeSpan.FromSeconds(1790));
        Assert.Equal(0, reloads);
        visit.Pass(TimeSpan.FromSeconds(1810));
        Assert.Equal(1, reloads);
    }

    /// <summary>Switches on what no player gets to see.</summary>
    void Reveal(string near, string name)
    {
        // Starts at a node that the stage can find and climbs until the branch contains the wanted
        // name, then switches on the first match in tree order.
        var top = visit.Stage[near];
        while (Below(top).All(node => node.Name != name))
            top = top.Parent.Needed();
        Below(top).First(node => node.Name == name).Active = true;
        visit.Stage.Run(.1f);
    }

    /// <summary>
    /// Yields the node itself and then its descendants depth first, whether active or not, which is
    /// how Reveal reaches hidden ones.
    /// </summary>
    static IEnumerable<Node> Below(Node node) => node.Children.SelectMany(Below).Prepend(node);

    /// <summary>
    /// Waits for the hub, so it suits starts that get there unhindered. Tests that expect a
    /// question at the start restart the visit themselves.
    /// </summary>
    void Kill()
    {
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    /// <summary>
    /// Answers any request with status OK and the same bytes, so that a refusal can come from the
    /// body alone.
    /// </summary>
    sealed class Answering(byte[] body) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            Task.FromResult(new HttpResponseMessage(HttpStatusCode.OK) { Content = new ByteArrayContent(body) });
    }
}
