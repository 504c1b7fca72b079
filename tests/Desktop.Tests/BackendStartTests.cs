using Vendral.Desktop.Tours;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.SplitTesting;

namespace Vendral.Desktop.Tests;

public sealed class BackendStartTests
{
    [Fact]
    public void Consent_and_files_are_got_once_and_outlast_a_kill()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub();
        visit.Pass(TimeSpan.FromSeconds(1));

        visit.Restart(isKilled: true);
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);

        Assert.Equal(60, Visit.Get<OfflineConfig>().TickDuration);
        Assert.Equal(
            ["firstcheck", "version/check", "archive/files.zip", "bundle", "privacy/agreement", "version/check"],
            visit.Server.Asked.Where(c => c.StartsWith("backend/")).Select(c => c["backend/".Length..])
        );
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void The_backend_signs_each_offer_that_it_is_asked_about()
    {
        using var visit = new Visit();
        visit.OpenHub();
        var offers = new Dictionary<string, string> { ["box"] = "half price", ["stalls"] = "half price" };

        var request = VNGC.Features.Need<TRZAFeature>().Manager!.Network.RequestOffersInfo("7", offers);
        visit.Stage.Until(() => request.IsCompleted);

        var signed = request is { Result.Result: { } answer } ? answer.Get("offers")?.AsObject() : null;
        Assert.Equal(offers.Keys, signed?.Select(offer => offer.Key));
        Assert.NotEqual(signed.Text("box"), signed.Text("stalls"));
    }

    [Fact]
    public void A_downloaded_balance_file_must_be_about_its_subject()
    {
        using var visit = new Visit();
        visit.OpenHub();

        Assert.All(
            BalanceFile.All,
            file =>
            {
                file.CheckDownloaded(VNGC.Features.Need<TRZAFilesFeature>().TextByName(file.Name));
                Assert.Throws<ContentException>(() => file.CheckDownloaded("""{"weather":"fine"}"""));
            }
        );
    }

    /// <summary>Each file could be read by itself.</summary>
    [Theory]
    [InlineData("cards__config", "\"key\": \"", "has no levels")]
    [InlineData("chests_config", "\"tier\": 1", "there is no chest of tier 1")]
    public void Downloaded_balance_files_must_agree_with_the_shipped_ones(string name, string word, string fault)
    {
        using var visit = new Visit();
        visit.OpenHub();
        var text = VNGC.Features.Need<TRZAFilesFeature>().TextByName(name);

        Assert.Null(WhyNot(text));
        Assert.Contains(fault, WhyNot(text.Replace(word, $"{word}9")));

        string? WhyNot(string changed)
        {
            var check = BalanceCheck.CheckDownloaded(new Dictionary<string, string> { [$"{name}.json"] = changed });
            visit.Stage.Until(() => check.IsCompleted);
            return check.Exception?.InnerException?.Message;
        }
    }

    [Fact]
    public void Every_patch_of_the_profile_fits_its_balance_file()
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.OpenHub();
        var (trial, files) = (VNGC.Features.Need<SplitTestingFeature>(), VNGC.Features.Need<TRZAFilesFeature>());

        var patched = BalanceFile
            .All.Select(file => file.Name)
            .Where(name => trial.Data.ContainsKey($"{name}_patch"))
            .ToList();

        Assert.NotEmpty(patched);
        Assert.All(
            patched,
            name => Assert.True(JsonPatcher.ApplyTo(files.TextByName(name), trial.Data[$"{name}_patch"]).IsSuccess)
        );
    }

    [Theory]
    [InlineData(nameof(ServerFault.Silent), "backend", true)]
    [InlineData(nameof(ServerFault.Silent), "", true)]
    [InlineData(nameof(ServerFault.Garbled), "backend/version", true)]
    [InlineData(nameof(ServerFault.Nonsense), "backend/version", false)]
    [InlineData(nameof(ServerFault.Unreachable), "backend/archive", true)]
    [InlineData(nameof(ServerFault.Garbled), "backend/archive", false)]
    public void A_bad_backend_holds_the_start_up_by_one_time_out_at_most(string fault, string commands, bool isOffline)
    {
        using var visit = new Visit(profile: Profiles.Everything);
        visit.Server.Fail(Enum.Parse<ServerFault>(fault), commands);

        visit.Start();
        visit.WaitForGame();

        Assert.InRange(Loop.Real.Now, 0, ServerLine.Patience * 1.9);
        Assert.Equal(isOffline, VNGC.Features.TRZA()?.NoInternetConnection);
        Assert.NotEqual(60, Visit.Get<OfflineConfig>().TickDuration);
        Assert.Empty(visit.Errors);
    }
}
