/*
 * Measures what a frame costs while a long clan chat is scrolled back to its oldest messages. Play
 * has OpenChat register a player, join a clan, fill its chat and show it; then it wheels through
 * three consecutive stretches and reports the median frame of each. Sitting runs it all on a
 * temporary user folder, which is deleted afterwards.
 */
using Vendral.Clans.Chat;
using Vendral.Clans.Core;
using Vendral.Clans.Landing;
using Vendral.Game.UI.Hub;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Benchmarks;

/// <summary>A clan's chat, wheeled back through 2,000 messages, a step in every frame.</summary>
sealed class ChatScroll : IMeasurement
{
    const int Messages = 2000;

    public void Run(Report report)
    {
        var user = Directory.CreateTempSubdirectory();
        Sitting.Run(user.FullName, sitting => Play(sitting, report));
        user.Delete(recursive: true);
    }

    static async Task Play(Sitting sitting, Report report)
    {
        var feed = await OpenChat();
        var list = feed.Node.Below<Scroll>().First();
        // The targets are totals, 200, 1800 and 2000, and each stretch goes on where the last one
        // stopped, so their order matters.
        var first = await sitting.Measure(() => WheelTo(Messages / 10));
        var between = await sitting.Measure(() => WheelTo(Messages * 9 / 10));
        var last = await sitting.Measure(() => WheelTo(Messages));
        report.AtMost("a frame of the first 200", first.Median, 4, "ms");
        report.AtMost("a frame of those between", between.Median, 4, "ms");
        report.AtMost("a frame of the last 200", last.Median, 4, "ms");
        var sorted = between.All.Select(cost => cost.Milliseconds).Order().ToList();
        // Of 400 frames this takes index 380, so 380 of them cost no more.
        report.Note("19 frames in 20 of those between", sorted[sorted.Count * 19 / 20], "ms");

        async Task WheelTo(int count)
        {
            // One notch of the wheel per frame until the feed counts enough messages; the last
            // stretch ends only when all that OpenChat sent are counted.
            while (feed.MessagesCount < count)
            {
                Input.Feed(new InputEvent.Wheeled(list.Node.WorldRect.Centre, new(0, 1)));
                await Wait.NextFrame();
            }
        }
    }

    static async Task<LandingFeedController> OpenChat()
    {
        await Sitting.OpenHub();
        Scenes.Persistent.Below<HubPopupsHost>().Single().Remove();
        var core = ClanCore.Current;
        // the news of badges and stickers that joining and so many messages win would lie over the chat
        VNGC.Features.Alerts().AddBlocker(core, AlertKinds.Default | AlertKinds.Badge);
        await Wait.Until(() => core.Game.PlayerId != "");
        await core.PlayerCore.RegisterPlayer("Tin Tom", Icon.CreateDefaultIcon(), "gb");
        await core.Validate();
        await core.JoinClan(core.ClanCache.GetClan("1"));
        // Forty batches of 50, each answered before the next is sent. The text repeats "la la " n
        // % 20 times, so messages differ in length by up to 114 characters.
        foreach (var numbers in Enumerable.Range(0, Messages).Chunk(50))
        {
            var results = await Task.WhenAll(
                numbers.Select(n =>
                    core.SendMessage(new($"{n} 🎭 {string.Concat(Enumerable.Repeat("la la ", n % 20))}"))
                )
            );
            if (!results.All(result => result.Success))
                throw new InvalidOperationException("The server takes no messages.");
        }
        core.IntroduceClans();
        ChatMentionAlert.WasShowed = true;
        core.Show();
        await Wait.Seconds(2);
        return Node.Find<LandingFeedController>().Needed();
    }
}
