using Vendral.Clans.Core;
using Vendral.Clans.Stickers;
using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using static Vendral.Desktop.Tours.PlayerTour;

namespace Vendral.Desktop.Tests.Clans;

public sealed class StickersTests
{
    const string Sticker = "toll";

    static StickersStorage Stickers => ClanCore.Current.State.StickersStorage.Needed();

    /// <param name="frames">Between the click and the kill.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(60)]
    public void A_kill_at_any_moment_keeps_the_price_and_the_sticker_together(int frames)
    {
        using var visit = WithCrystals(null);
        var purchase = Stickers.TryBuySticker(Sticker);
        visit.Stage.Run(frames / 60f);
        visit.Restart(isKilled: true);
        visit.WaitForGame();

        Assert.Equal(Stickers.CheckStickerOwned(Sticker) ? 80 : 100, Crystals(visit));
        Assert.True(frames < 60 || Stickers.CheckStickerOwned(Sticker));
    }

    [Fact]
    public void Two_clicks_ask_once_and_what_was_given_meanwhile_is_not_paid()
    {
        using var visit = WithCrystals(Profiles.Everything);
        var (first, second) = (Stickers.TryBuySticker(Sticker), Stickers.TryBuySticker(Sticker));
        Assert.True(second.IsCompleted && !first.IsCompleted);
        visit.Stage.Run(1);
        Stickers.AddStickerToPlayer(Sticker, showNewStickerAlert: false);
        Step(visit, "confirmation/okButton");
        visit.Stage.Until(() => first.IsCompleted);

        Assert.Equal(100, Crystals(visit));
        Assert.Empty(visit.Errors);
    }

    [Fact]
    public void A_sticker_that_was_not_sent_is_not_counted_and_the_sheet_stays()
    {
        using var visit = WithCrystals(null);
        visit.JoinClan();
        ClansTour.Enter(visit);
        Stickers.SetStickerBought(Sticker);
        Step(visit, "messageInputField");
        Step(visit, "openStickerPanelButton");
        Assert.Null(visit.Stage.Find("crown"));

        visit.Server.Fail(ServerFault.Unreachable);
        Step(visit, Sticker);
        Assert.NotNull(visit.Stage.Find(Sticker));
        Assert.Equal(0, Stickers.GetUsageCount(Sticker));
        visit.Server.Mend();
        var seen = visit.Stage.Find(Sticker).Needed();
        visit.Stage.Click(seen);
        visit.Stage.Until(() => Stickers.GetUsageCount(Sticker) > 0);
        // while the sheet slides away
        visit.Stage.Click(seen);
        visit.Stage.Run(1);
        Assert.Null(visit.Stage.Find(Sticker));
        Assert.Equal(1, Stickers.GetUsageCount(Sticker));

        Step(visit, "openStickerPanelButton");
        Step(visit, "messageInputField");
        Assert.Null(visit.Stage.Find(Sticker));
        Assert.Empty(visit.Errors);
    }

    static Visit WithCrystals(string? profile)
    {
        var visit = new Visit(profile: profile);
        visit.OpenHub(state => state.CurrenciesState.SetCurrency(CurrencyType.Hard, 100));
        return visit;
    }

    static double Crystals(Visit visit) => visit.State.CurrenciesState.GetCurrency(CurrencyType.Hard);
}
