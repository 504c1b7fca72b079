using System.Net;
using Vendral.Desktop.Tours;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Rate;
using Vendral.GameCore.Features.SaveExchange;
using Vendral.GameCore.Features.Social;
using Vendral.GameCore.Features.VNGames;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Routing;
using static Vendral.Desktop.Tests.Fight;
using static Vendral.Desktop.Tours.CodesTour;
using static Vendral.Desktop.Tours.ServicesTour;
using static Vendral.Game.Data.CurrencyType;

namespace Vendral.Desktop.Tests;

public sealed class ServicesTests : IDisposable
{
    readonly Visit visit = new(profile: Profiles.Everything);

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
        Click(visit, "news/confirmButton");
        Kill();
        Assert.Null(visit.Stage.Find("news"));
        Assert.Equal(before + 20, Owned(Hard));

        Assert.Equal(RateRequestStatus.NotEnoughSessionTime, Rate.TryToOpenRate());
        StayUntilAsked(visit);
        Click(visit, "goodRateButton");
        visit.Stage.Press(Key.Escape);
        visit.Stage.Run(.1f);
        Kill();
        StayUntilAsked(visit);
        Click(visit, "goodRateButton");
        Click(visit, "notNowButton");
        Assert.Equal(before + 40, Owned(Hard));
        Assert.Equal(RateRequestStatus.NotEnoughTimePassedAfterPreviousRate, Rate.TryToOpenRate());
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_packed_save_comes_back_and_the_replaced_one_is_kept()
    {
        visit.OpenHub();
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
        Assert.True(visit.HasQuit);
        Kill();
        Assert.Equal(packed, Owned(Hard));
        Assert.True(Files.Exists(LocalSaveStorage.ReplacedName));
        Assert.DoesNotContain(visit.Stage.Lines, line => $"{line}".Contains(ServerSettings.Of("exchange").Secret));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void An_import_that_is_not_a_whole_save_changes_nothing()
    {
        visit.OpenHub();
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
        foreach (var (body, reason) in answers)
        {
            Network.Handler = new Answering(body);
            Assert.Equal(reason, ArenaTour.Await(visit, Exchange.ImportSave("trunk")).ErrorMessage);
        }
        Assert.False(visit.HasQuit);
        Assert.Equal(own, Files.Read(LocalSaveStorage.FileName));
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
        visit.Pass(TimeSpan.FromHours(1));
        Device.Quit();
        var cloud = Files
            .List("cloud")
            .Select(name => $"cloud/{Path.GetFileName(name)}")
            .ToDictionary(name => name, Files.Read);

        Files.Write(FolderCloud.SaveFile, cloud[FolderCloud.SaveFile].AsSpan(..^64));
        RestartWithLocalSave(visit, early);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal(before, Owned(Hard));

        Device.Quit();
        foreach (var (name, bytes) in cloud)
            Files.Write(name, bytes);
        Files.Delete("main.state.key");
        Files.Delete("main.state.lastvalidated.key");
        RestartWithLocalSave(visit, null);
        Meet(visit, "restoreButton");
        Click(visit, "restoreButton");
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        Assert.Equal(before + 7, Owned(Hard));
    }

    [Fact]
    public void A_demanded_update_holds_the_start_only_where_it_can_be_had()
    {
        StandIns.All["version_check"].Needed()["need_forced_update"] = true;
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
        StandIns.All["sign_in"] = "accept";
        Kill();
        Assert.False(VNGC.Features.Need<SocialFeature>().IsAuthenticated);
        Assert.False(Files.Exists(FolderCloud.SaveFile));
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

        foreach (var (days, downloads) in new[] { (0, 1), (2, 1), (6, 2) })
        {
            visit.Restart(TimeSpan.FromDays(days));
            visit.WaitForGame();
            var games = VNGC.Features.Need<VNGamesFeature>();
            var banner = ArenaTour.Await(visit, games.LoadBanners())[0];
            Assert.All(
                ArenaTour.Await(visit, Task.WhenAll(games.LoadBanner(banner), games.LoadBanner(banner))),
                Assert.NotNull
            );
            Assert.Equal(downloads, Asked("games/icon"));
        }

        int Asked(string command) => visit.Server.Asked.Count(asked => asked == command);
    }

    void Kill()
    {
        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
    }

    sealed class Answering(byte[] body) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token) =>
            Task.FromResult(new HttpResponseMessage(HttpStatusCode.OK) { Content = new ByteArrayContent(body) });
    }
}
