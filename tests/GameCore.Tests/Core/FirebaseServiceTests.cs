/*
 * Tests that callers of FirebaseService share one dependency check, that a failed check can be
 * repeated, and that crash reports list earlier button presses. Both tests use the shared Instance
 * within a fresh Stage, which must run before pending results or clicks are looked at.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class FirebaseServiceTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public async Task All_who_ask_share_one_check_until_it_succeeds()
    {
        var answers = new List<TaskCompletionSource<string>>();
        var service = FirebaseService.Instance;
        // Each check returns a task that the test completes by hand, so the length of answers
        // counts the checks started.
        service.CheckDependencies = () =>
        {
            answers.Add(new());
            return answers[^1].Task;
        };

        var (first, second) = (service.Initialize(), service.Initialize());
        answers[0].SetResult("UnavailableMissing");
        stage.Run(.1f);
        Assert.Equal(new(-1, "Could not resolve all Firebase dependencies: UnavailableMissing"), await first);
        Assert.Equal(await first, await second);

        // A failed result is not kept, so this call starts a second check. After that one
        // succeeds, a further Initialize starts none.
        first = service.Initialize();
        answers[1].SetResult("Available");
        stage.Run(.1f);
        Assert.True((await first).Success);
        Assert.True(service.Initialized);
        Assert.True((await service.Initialize()).Success);
        Assert.Equal(2, answers.Count);
    }

    [Fact]
    public void A_crash_report_tells_what_was_pressed_before()
    {
        Assert.True(FirebaseService.Instance.Initialize().IsCompletedSuccessfully);
        CrashReporter.Current.UserId = "player 5";
        var canvas = new Node("canvas");
        canvas.Add<Canvas>();
        var shop = new Node("shop", canvas);
        foreach (var (index, name) in new[] { "sell", "buy" }.Index())
        {
            // The buttons are 20 wide and 40 apart, so a click on one cannot hit the other.
            var button = new Node(name, shop) { Size = new(20), Place = new(40 * index, 0) };
            button.Add<Panel>();
            button.Add<Button>();
        }
        stage.Run(.1f);
        stage.Click("sell");
        Input.Focus = stage["buy"];
        stage.Click("buy");
        Logger.Exception("broken");
        Logger.Exception("broken");

        var reports = Files.ReadText("crashes.log")!;
        Assert.Matches(
            "(?s)player 5.*Press Stacktrace:sell\nshop\n.*Press Stacktrace:buy\nshop\ncanvas\nroot\n.*broken",
            reports
        );
        // Split gives one piece more than there are matches: two presses, and a single "broken"
        // although it was logged twice.
        Assert.Equal(3, reports.Split("Press Stacktrace").Length);
        Assert.Equal(2, reports.Split("broken").Length);
    }
}
