/*
 * Builds the kit's widgets from their templates under one canvas and drives them with clicks,
 * drags, wheel turns and simulated time. Stage finds nodes by name and runs the frames; an
 * animation or an awaited answer moves on only while frames run, so tests call Run between acting
 * and checking. Expected values are read from the nodes themselves, such as text, alpha and
 * position, and from lists filled by the widgets' events.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Shell;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Tests;

/// <summary>The widgets of the kit as they are shipped, driven by clicks and drags.</summary>
public sealed class WidgetTests : IDisposable
{
    readonly Stage stage = new();
    readonly Node canvas;

    public WidgetTests()
    {
        // The kit's content has to be registered before a template under ui/kit can be built.
        GameCoreContent.Register();
        canvas = new("canvas");
        canvas.Add<Canvas>();
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_list_shows_only_its_newest_answer_and_asks_again_after_a_failure()
    {
        var list = Templates.Build<LoadingList>("ui/kit/LoadingList", canvas);
        list.Node.Size = new(300);
        List<TaskCompletionSource<AsyncResult<string>>> asked = [];
        List<string> shown = [];
        // Starts a first request that the next Load overtakes before it is answered.
        var overtaken = list.Load(Ask, Show);
        list.Load(Ask, Show).Forget();

        // The newer request fails first, then the older one succeeds. The late answer must not be
        // shown, and its task ends without success.
        Answer(1, new(7, "down"));
        Answer(0, new("late"));
        Assert.True(overtaken is { IsCompleted: true, Result.Success: false });
        stage.Click("repeatButton");
        Assert.NotNull(stage.Find("loader"));
        // This is the third request, asked by the click on the repeat button. Show returns false
        // for it, which leaves the "empty" state as the one active child.
        Answer(2, new(""));

        Assert.Equal([""], shown);
        Assert.Equal(["empty"], list.Node.Children.Where(state => state.Active).Select(state => state.Name));

        Task<AsyncResult<string>> Ask()
        {
            asked.Add(new());
            return asked[^1].Task;
        }

        bool Show(string answer)
        {
            shown.Add(answer);
            return answer.Length > 0;
        }

        void Answer(int question, AsyncResult<string> answer)
        {
            // The answer is taken up in later frames, hence the short run after it.
            asked[question].SetResult(answer);
            stage.Run(.1f);
        }
    }

    /// <summary>
    /// Part seconds round up, so 58.2 reads 00:59. 93784 seconds are 26 hours, 3 minutes and 4
    /// seconds, or 1 day and 02:03:04. ShortestClock drops what is zero at either end: 172800 is
    /// just 2d, and 310 has no hours.
    /// </summary>
    [Theory]
    [InlineData(CountdownForm.Clock, 58.2, "00:59")]
    [InlineData(CountdownForm.Clock, 93784, "26:03:04")]
    [InlineData(CountdownForm.DaysAndClock, 93784, "1d 02:03:04")]
    [InlineData(CountdownForm.DaysAndClock, 172800, "2d 00:00:00")]
    [InlineData(CountdownForm.DaysAndClock, 310, "00:05:10")]
    [InlineData(CountdownForm.ShortestClock, 93784, "1d 02:03:04")]
    [InlineData(CountdownForm.ShortestClock, 172800, "2d")]
    [InlineData(CountdownForm.ShortestClock, 310, "05:10")]
    [InlineData(CountdownForm.DaysAndHours, 93784, "1d 02h")]
    public void A_countdown_follows_its_source_and_ends_once(CountdownForm form, double left, string text)
    {
        var countdown = Templates.Build<Countdown>("ui/kit/Countdown", canvas);
        var ends = 0;
        countdown.Form = form;
        countdown.Ended += () => ends++;
        countdown.Run(() => left);
        Assert.Equal((text, 0), (stage["timeText"].Need<Label>().Text, ends));

        // The countdown reads this variable through the lambda, so the change acts like a source
        // that has run past its end. The text stops at zero, and Ended comes once although many
        // frames follow.
        left = -5;
        stage.Run(1);

        // Holds for DaysAndHours too, so with no day left that form also shows a clock.
        Assert.EndsWith("00:00", stage["timeText"].Need<Label>().Text);
        Assert.Equal(1, ends);
    }

    [Fact]
    public void Flags_are_sorted_and_found_by_code()
    {
        var countries = new CountriesContainer();
        // The flag adds "any" at the front. Codes passed as further arguments follow "unk" in the
        // given order, ahead of the sorted rest.
        Assert.Equal(["any", "unk", "br", "ca"], countries.GetCountriesSorted(true)[..4]);
        Assert.Equal(["unk", "fr", "de", "br"], countries.GetCountriesSorted(false, "fr", "de")[..4]);
        // Two codes may share one flag, upper and lower case are equal, and an unknown code falls
        // back to "unk".
        Assert.Equal(countries.GetCountryIndex("cn"), countries.GetCountryIndex("tw"));
        Assert.Equal(countries.GetCountryIndex("de"), countries.GetCountryIndex("DE"));
        Assert.Equal("art/flags#unk", countries["nowhere"].AssetGUID);
    }

    [Fact]
    public void A_country_is_chosen_by_code_by_click_and_by_pull()
    {
        var selector = Templates.Build<SearchCountrySelector>("ui/kit/CountrySelector", canvas);
        var chosen = new List<string>();
        selector.OnCountryChange += chosen.Add;
        selector.Inject(new(), "us", "de", "ru");
        selector.Select("de");
        stage.Run(.1f);
        Assert.Equal("Germany", stage["countryText"].Get<Label>()!.Text);

        // Picks the flag by its distance from the left edge of the view, 90 to 100 units, which
        // after choosing "de" is the flag of "ru". A change of flag size or spacing breaks this
        // search.
        var flag = stage["rows"].Children.Single(c => c.World.X - stage["view"].World.X is > 90 and < 100);
        stage.ClickAt(flag.World);
        stage.Run(1);
        stage.Drag("view", new(200, 0));
        stage.Run(2);
        // An unknown code is chosen as "unk". What the pull before it chose is not checked, only
        // that the click came second and this choice last.
        selector.Select("atlantis");
        stage.Run(.5f);

        Assert.Equal("de", chosen[0]);
        Assert.Equal("ru", chosen[1]);
        Assert.Equal("unk", chosen[^1]);
        Assert.Equal("unk", selector.Selected);
        Assert.Empty(stage.Errors);
    }

    /// <summary>Pages of 100 units, from the second of five on.</summary>
    [Theory]
    [InlineData(-40, .3f, 1)]
    [InlineData(-60, .3f, 2)]
    [InlineData(-30, 0, 2)]
    [InlineData(30, 0, 0)]
    [InlineData(-1000, 0, 4)]
    public void A_released_list_comes_to_rest_on_a_page(float by, float held, int page)
    {
        var list = new Node("list", canvas) { Size = new(100) };
        list.Add<Image>();
        // Anchors and pivot on the left edge make Place.X the distance scrolled, so page n rests
        // at -100 * n.
        var content = new Node("content", list)
        {
            AnchorLow = new(0, .5f),
            AnchorHigh = new(0, .5f),
            Pivot = new(0, .5f),
            Size = new(500, 100),
        };
        list.Add(
            new Scroll
            {
                Content = content,
                X = true,
                Y = false,
            }
        );
        var pages = list.Add<ScrollPaginator>();
        // Done before the events are subscribed, so that this first move is not recorded.
        pages.MoveToIndex(1, force: true);
        var selected = new List<int>();
        var rested = new List<int>();
        pages.OnPageSelected += selected.Add;
        pages.OnEndMove += rested.Add;

        Pull(by, held);
        stage.Run(10);

        Assert.Equal((page, -100 * page), (pages.CurrentPage, content.Place.X));
        // Returning to the starting page selects nothing, but coming to rest is reported all the
        // same.
        Assert.Equal(page == 1 ? [] : [page], selected);
        Assert.Equal([page], rested);

        // the wheel turns pages, too, and moves nothing behind the last one
        Input.Feed(new InputEvent.Wheeled(list.World, new(0, -1)));
        Loop.Frame();
        Assert.Equal(Math.Min(page + 1, 4), pages.CurrentPage);
        // After a single frame the page number has changed while the content is still on its way,
        // so only a range can be checked. On the last page both ends are -400.
        Assert.InRange(content.Place.X, -100 * pages.CurrentPage, -100 * page);
    }

    /// <summary>
    /// The three numbers are the alphas expected at the end for the content, the button's ground
    /// and the success indicator. Reset ends alike for success and failure.
    /// </summary>
    [Theory]
    [InlineData(true, OnStoppedBehaviour.Reset, 1, 1, 0)]
    [InlineData(true, OnStoppedBehaviour.ShowIndicator, 0, 1, 1)]
    [InlineData(true, OnStoppedBehaviour.Hide, 0, 0, 0)]
    [InlineData(false, OnStoppedBehaviour.Reset, 1, 1, 0)]
    public void A_button_shows_how_its_request_ended(
        bool success,
        OnStoppedBehaviour behaviour,
        float content,
        float ground,
        float result
    )
    {
        var button = Templates.Build<StateButtonLoaderAnimator>("ui/kit/ButtonLoading", canvas);
        button.StartLoadingAnimation().Forget();
        // A second start while the first is running returns false at once; the same holds for
        // stopping below.
        Assert.True(button.StartLoadingAnimation() is { IsCompleted: true, Result: false });
        // Long enough for the animation to finish, so the alphas are exactly 0 and 1.
        stage.Run(1.4f);
        Assert.Equal((0, 1), (stage["content"].Get<Fade>()!.Alpha, Alpha("loadingIndicator")));

        var stopped = button.StopLoadingAnimation(success, behaviour);
        Assert.True(button.StopLoadingAnimation(success, behaviour) is { IsCompleted: true, Result: false });
        stage.Run(1.4f);

        Assert.True(stopped.IsCompleted);
        Assert.False(button.LoadingStarted);
        Assert.Equal((content, ground), (stage["content"].Get<Fade>()!.Alpha, button.Node.Get<Panel>()!.Colour.A));
        Assert.Equal((0, result), (Alpha("loadingIndicator"), Alpha("successIndicator")));
    }

    [Fact]
    public void A_button_that_vanishes_before_its_indicator_is_seen_sends_nothing()
    {
        var button = Templates.Build<StateButtonLoaderAnimator>("ui/kit/ButtonLoading", canvas);
        var started = button.StartLoadingAnimation();
        // Too short for the indicator to appear fully. Switching the node off must end the waiting
        // task with false, or its caller would wait on.
        stage.Run(.5f);
        button.Node.Active = false;
        stage.Run(.1f);
        Assert.True(started is { IsCompleted: true, Result: false });
    }

    [Fact]
    public void A_button_shows_the_state_of_its_request_over_being_switched_off()
    {
        Templates.Build("ui/core/CoreCanvas");
        var button = Templates.Build<StateExtendedButton>("ui/kit/ButtonState", canvas);
        var looks = new List<string> { Look() };
        Action[] steps =
        [
            () => button.IsLoading = true,
            () => (button.Interactable, button.IsOnError) = (false, true),
            () => button.IsLoading = false,
            () => button.IsOnError = false,
        ];
        foreach (var step in steps)
        {
            step();
            looks.Add(Look());
        }

        Assert.Equal(["Normal text", "Loading clock", "Error attention", "Error attention", "Disabled text"], looks);

        string Look() =>
            $"{button.Node.Get<SimpleGraphicsStateExtender>()!.State} "
            + (stage.Find("targetText") != null ? "text" : stage["targetImage"].Get<Image>()!.Sprite!.Name);
    }

    [Fact]
    public void A_shortened_text_fits_and_follows_a_new_text_and_more_room()
    {
        var label = new Node("", canvas) { Size = new(60, 20) }.Add<ExtendedText>();
        label.Text = "Baron Tollgate the Third";
        // The number of letters that fit depends on the font, so the pattern allows some room,
        // while the width is checked against the label's 60 units.
        Assert.Matches(@"^Baron.{0,6}\.\.\.$", label.UpdatedText);
        Assert.InRange(label.Wanted().X, 40, 60);

        label.Node.Size = new(300, 20);
        Assert.Equal(label.Text, label.UpdatedText);
        (label.Node.Size, label.Text) = (new(60, 20), "Finch");
        Assert.Equal("Finch", label.UpdatedText);
        // A line break becomes a space, and a text of a million letters is cut like a short one.
        label.Text = "a\nb" + new string('W', 1_000_000);
        Assert.Matches(@"^a bW+\.\.\.$", label.UpdatedText);
        // Where no letter fits, the dots alone remain, even in a width of 1.
        label.Node.Size = new(1, 20);
        Assert.Equal("...", label.UpdatedText);
    }

    float Alpha(string name) => stage[name].Get<Graphic>()!.Colour.A;

    /// <summary>Slowly when it is held before it is let go.</summary>
    void Pull(float by, float held)
    {
        var from = stage["list"].World;
        Input.Feed(new InputEvent.Pressed(from));
        // Moves in 15 equal steps with a frame after each, so a pull by -60 goes 4 units a frame.
        // Distances are scaled from canvas units to those of the input.
        for (var i = 1; i <= 15; i++)
        {
            Input.Feed(new InputEvent.Moved(from + new Vector2(by * i / 15 * Canvas.Scale, 0)));
            Loop.Frame();
        }
        // Frames without movement let the speed die down; with 0 the list is let go while moving.
        // The release is at the last point reached, so it adds no distance.
        stage.Run(held);
        Input.Feed(new InputEvent.Released(from + new Vector2(by * Canvas.Scale, 0)));
        Loop.Frame();
    }
}
