using Vendral.Desktop.Tours;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Desktop.Tests;

/// <summary>The pieces that screens are made of, in the running game.</summary>
public sealed class KitTests : IDisposable
{
    readonly Visit visit = new();

    public KitTests() => visit.OpenHub();

    Stage Stage => visit.Stage;

    public void Dispose()
    {
        var errors = Stage.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void A_reward_shows_its_amount_and_flies_to_its_counter_or_out_with_the_player()
    {
        (string Json, string Title, string Amount, string Flies)[] cases =
        [
            ("""{"amount": 1500}""", "Gold", "1.5K", "Soft"),
            ("""{"reward_type": 9, "amount": 3, "hard_coef": 1}""", "Gold", "30", "Soft"),
            ("""{"currency": 3, "amount": 4}""", "Carousel tickets", "4", "Soft2"),
            ("""{"currency": 4, "amount": 1}""", "Speed tickets", "1", "Goods"),
            ("""{"reward_type": 1, "tier": 3}""", "Silver chest", "×1", "Goods"),
            ("""{"reward_type": 7, "amount": 90000}""", "Speed ×2", "25:00:00", "Goods"),
            ("""{"reward_type": 8, "amount": 60}""", "Pass points", "60", "Goods"),
            ("""{"reward_type": 10, "rarity": 1, "cards_amount": 2}""", "Epic", "×2", "Goods"),
        ];
        var view = Templates.Build<GameRewardView>("ui/kit/RewardView", Stage["hubBattlePage"]);

        foreach (var expected in cases)
        {
            view.Inject(expected.Json);
            var flies = (view.GetDropItemData() as CoreDropItemData)?.Kind;
            Assert.Equal(expected, (expected.Json, view.Title, Stage["reward/rewardText"].Need<Label>().Text, flies));
        }
    }

    [Fact]
    public void A_tap_beside_a_window_closes_it_and_a_tap_on_it_does_not()
    {
        Stage.Click("settingsButton");
        Stage.Run(.5f);

        Stage.ClickAt(Stage["window/title"].WorldRect.Centre);
        Stage.Run(.5f);
        Assert.NotNull(Stage.Find("window"));
        Stage.ClickAt(Stage["window"].WorldRect.Low - new Vector2(20));
        Stage.Run(.5f);

        Assert.Null(Stage.Find("window"));
    }

    [Fact]
    public void An_explanation_of_nothing_shows_no_card_and_goes()
    {
        Visit
            .Get<IRouter>()
            .GoTo(
                RoutKeys.Alerts.unitPropertyAlert,
                routArgs: (RoutArgKeys.Alerts.UnitPropertyAlert.unitPropertyKey, new UnitPropertyAlertData([]))
            );

        for (var frame = 0; frame < 30; frame++)
        {
            Stage.Run(1 / 60f);
            Assert.Null(Stage.Find("cardButton"));
        }
        visit.WaitFor(RoutKeys.Hub.hubBattlePage, atMost: 1);
    }
}
