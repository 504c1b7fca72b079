/*
 * Measures frames while a long ranking scrolls by. ScrollThroughTheTop opens the hub, fetches real
 * players, opens the clan screen and then fills its list with made-up ranks and scores. It ends
 * with the scroll still under way, so that the measured pictures show it moving.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Tops;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Benchmarks;

/// <summary>The players' top with a thousand rows, scrolled by a row every second frame.</summary>
sealed class TopFrame : IMeasurement
{
    const int RowCount = 1000;

    public void Run(Report report)
    {
        var costs = Frames.InWindow(600, ScrollThroughTheTop);
        report.AtMost("a frame", costs.Median, 4, "ms");
        report.Note("its garbage", costs.Garbage, "bytes");
    }

    static async Task ScrollThroughTheTop()
    {
        await Sitting.OpenHub();
        // The player has to be known before the top is asked for.
        await Wait.Until(() => ClanCore.Current.Game.PlayerId != "");
        var players = (await ClanCore.Current.GetUsersTop(1, DateTypeExtensions.AllTimeKey, null))
            .Result.Needed()
            .PlayersList;
        VNGC.Features.Need<ScreensFeature>()
            .CoreScreensSystem.OpenFragment(ShownFlag.Set, pages => pages.ShowClanTop(TopTargetType.Players));
        await Wait.Seconds(2, Loop.Real);
        var list = Scenes.Persistent.Below<RankedList>().Single();
        // The fetched players repeat until the 1,000 rows are full, so there must be at least one.
        // Scores fall from 9000 to 8001 to fit the ranks.
        list.Show<TopUserCellController>(
            RowCount,
            (cell, index) =>
                cell.SetData(index + 1, 9000 - index, players[index % players.Count].Profile.Needed(), null)
        );
        // Not awaited. 1,000 rows in 33.3 seconds are 30 a second, and at 60 pictures a second 600
        // of them take 10 seconds, well before the end.
        _ = list.Node.Below<Scroll>().Single().GoTo(new(0, 0), RowCount / 30f).Ease(Ease.Linear).On(Loop.Real);
    }
}
