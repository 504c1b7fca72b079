using System.Text.Json;
using Vendral.Game.Data;
using Vendral.Game.UI;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Desktop.Gallery;

/// <summary>A full page: a pass halfway through, with cards in all their states and the time that it still runs.</summary>
public sealed class GalleryTrack : Component
{
    const int Stages = 20;
    const float Progress = 11.4f;
    const int SecondsLeft = 93784;

    readonly TopBar topBar = null!;
    readonly StageTrack track = null!;
    readonly Countdown[] countdown = [];

    protected override void Created()
    {
        topBar.Title.Text = "First Night";
        topBar.Node.Below<WalletBar>(true).Single().Init(UiConfig.Current.CurrenciesConfig, new GalleryPurse.Purse());
        var rewards = GalleryRewards.Samples;
        track.Fill(Stages);
        track.Progress = Progress;
        foreach (var (index, stage) in track.Stages.Index())
        {
            var state = index switch
            {
                < 8 => StageState.Taken,
                8 => StageState.Missed,
                < (int)Progress => StageState.Ready,
                _ => StageState.Ahead,
            };
            Show(stage.Upper, rewards[index % rewards.Length], state);
            Show(stage.Lower.Needed(), rewards[(index + 7) % rewards.Length], StageState.Locked);
        }
        track.ScrollToPresent(atOnce: true);
        var end = Loop.Real.Now + SecondsLeft;
        foreach (var timer in countdown)
            timer.Run(() => end - Loop.Real.Now);
    }

    static void Show(Node place, BaseReward reward, StageState state)
    {
        var card = place.Need<StageCard>();
        card.Show(JsonSerializer.Serialize(reward, Config<BaseReward>.Settings), state);
        card.TakeRequested += () =>
        {
            card.State = StageState.Taken;
            VNGC.Features.DropItemSystem()?.DropItem(card.Reward.GetDropItemData());
        };
    }
}
