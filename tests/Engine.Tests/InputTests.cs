namespace Vendral.Engine.Tests;

public sealed class InputTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> log = [];
    readonly Node canvas = new("canvas");

    public InputTests() => canvas.Add<Canvas>();

    public void Dispose()
    {
        Assert.Empty(stage.Errors);
        stage.Dispose();
    }

    [Fact]
    public void A_drag_that_starts_on_a_button_moves_the_list_and_clicks_nothing()
    {
        var list = Box("list", canvas, 200, 100);
        var rows = Box("rows", list, 200, 400);
        list.Add<Image>();
        list.Add(new Scroll { Content = rows });
        rows.Place = new(0, -150);
        Button("row", rows, 200, 380);
        stage.Run(.1f);

        stage.Drag("row", new(0, 60));
        Assert.Empty(log);
        Assert.True(list.Get<Scroll>()!.At.Y < 1);
        var thrown = list.Get<Scroll>()!.At.Y;
        stage.Run(.2f);
        Assert.True(list.Get<Scroll>()!.At.Y < thrown);

        stage.ClickAt(canvas.WorldRect.Centre);
        Assert.Equal(["row"], log);
    }

    [Theory]
    [InlineData("take", false, .1f, "take take take take")]
    [InlineData("take", true, .1f, "take take")]
    [InlineData("take", true, .3f, "take take take take")]
    [InlineData("take", true, .3f, "take take", true)]
    [InlineData("other", true, .2f, "take")]
    [InlineData("other", true, .25f, "take other")]
    [InlineData("other", false, .3f, "take other other other")]
    [InlineData("price", false, .6f, "take price price", true)]
    [InlineData("other", true, .15f, "take", false, 3)]
    [InlineData("price", true, .15f, "take", true, 3)]
    public void What_comes_to_lie_where_somebody_clicks_on_is_heard_once_he_must_have_noticed(
        string next,
        bool isOnNewScreen,
        float pause,
        string expected,
        bool spends = false,
        float drift = 0
    )
    {
        var first = Button("take", canvas, 100, 100);
        first.Get<Button>()!.Clicked += () =>
        {
            first.Destroy();
            var second = Button(next, isOnNewScreen ? Screen("window") : canvas, 100, 100);
            if (spends)
                second.Add<Price>();
        };
        stage.Run(1);

        for (var i = 0; i < 4; i++)
            Tap(pause, new(i * drift, 0));

        Assert.Equal(expected, string.Join(' ', log));
    }

    [Theory]
    [InlineData(false, 3, "study")]
    [InlineData(false, 4, "study finish")]
    [InlineData(true, 3, "study finish")]
    public void Another_price_in_the_place_of_the_first_is_heard_later_still_unless_it_came_with_a_window(
        bool isOnNewScreen,
        int times,
        string expected
    )
    {
        var study = Button("study", canvas, 100, 100);
        study.Add<Price>();
        study.Get<Button>()!.Clicked += () =>
        {
            study.Destroy();
            Button("finish", isOnNewScreen ? Screen("window") : canvas, 100, 100).Add<Price>();
        };
        stage.Run(1);

        for (var i = 0; i < times; i++)
            Tap(.6f);

        Assert.Equal(expected, string.Join(' ', log));
    }

    /// <summary>Three clicks see the chest through, and a player may well make one or two more.</summary>
    [Theory]
    [InlineData(.2f, 7, "price")]
    [InlineData(.7f, 5, "price")]
    [InlineData(.7f, 6, "price price")]
    [InlineData(1.1f, 5, "price price")]
    public void Who_clicks_through_what_he_has_bought_buys_no_more_by_that(float pause, int times, string expected)
    {
        var price = Button("price", canvas, 100, 100);
        price.Add<Price>();
        price.Get<Button>()!.Clicked += () =>
        {
            var show = Screen("chest");
            show.Add<Show>();
            var clicks = 0;
            var card = Box("card", show, 100, 100);
            card.Add<Panel>();
            card.Add<Button>().Clicked += () =>
            {
                if (++clicks == 3)
                    show.Destroy();
            };
        };
        stage.Run(1);

        for (var i = 0; i < times; i++)
            Tap(pause - .02f);

        Assert.Equal(expected, string.Join(' ', log));
    }

    [Theory]
    [InlineData(.1f, "upper")]
    [InlineData(.3f, "upper lower")]
    public void Who_closes_page_after_page_need_not_wait(float pause, string expected)
    {
        Input.Feed(new InputEvent.Moved(canvas.WorldRect.Centre));
        foreach (var page in new[] { "lower", "upper" })
        {
            var screen = Screen(page);
            Button("closeButton", screen, 50, 50).Get<Button>()!.Clicked += () =>
            {
                log[^1] = Input.IsSecondClick ? "none" : page;
                screen.Destroy();
            };
            stage.Run(1);
        }

        Tap(pause);
        Tap(pause);

        Assert.Equal(expected, string.Join(' ', log));
    }

    [Theory]
    [InlineData(.2f, true, "")]
    [InlineData(.2f, false, "")]
    [InlineData(.4f, true, "window Escape")]
    public void What_comes_by_itself_is_not_answered_before_it_can_be_seen(
        float after,
        bool isPointerInside,
        string expected
    )
    {
        Input.Feed(isPointerInside ? new InputEvent.Moved(canvas.WorldRect.Centre) : new InputEvent.Lost());
        Button("page", Screen("page"), 300, 300);
        var window = Screen("window");
        Button("window", window, 300, 300);
        // and once more
        foreach (var isThere in new[] { true, false, true })
        {
            stage.Run(1);
            window.Active = isThere;
        }

        stage.Run(after);
        // on its way to something else
        if (isPointerInside)
            Tap(0, new(30, 0));
        Input.Feed(new InputEvent.KeyDown(Key.Escape));
        stage.Run(.01f);
        if (Input.Pressed(Key.Escape))
            log.Add("Escape");

        Assert.Equal(expected, string.Join(' ', log));
    }

    /// <summary>He waits for it with the pointer where he is going to click, or clicks there until it comes.</summary>
    [Theory]
    [InlineData(false, .2f)]
    [InlineData(true, .8f)]
    public void A_page_that_comes_back_by_itself_is_known_at_a_glance(bool clicksOn, float expected)
    {
        Button("next", Screen("page"), 100, 100);
        stage.Run(1);
        Input.Feed(new InputEvent.Moved(canvas.WorldRect.Centre));
        var show = Screen("show");
        Box("curtain", show, 300, 300).Add<Image>();
        Button("skip", show, 20, 20).Place = new(200, 0);
        stage.Run(1);
        if (clicksOn)
            Tap(.1f);

        show.Destroy();
        var back = Loop.Real.Now;
        if (!clicksOn)
            stage.Run(.21f);
        while (log.Count == 0 && Loop.Real.Now - back < 2)
            Tap(.03f);

        Assert.InRange(Loop.Real.Now - back, expected, expected + .15f);
    }

    /// <summary>But whoever goes on clicking wants to close it.</summary>
    [Fact]
    public void A_slow_double_click_does_not_close_what_it_opens()
    {
        Button("open", canvas, 100, 100).Get<Button>()!.Clicked += () =>
            Button("close", Screen("window"), 300, 300).Get<Button>()!.Clicked += () =>
                log[^1] += Input.IsSecondClick ? " too early" : "";
        stage.Run(1);

        for (var i = 0; i < 3; i++)
            Tap(.4f);

        Assert.Equal(["open", "close too early", "close"], log);
    }

    [Fact]
    public void Who_reaches_for_a_button_while_its_page_loads_need_not_wait()
    {
        Input.Feed(new InputEvent.Moved(canvas.WorldRect.Centre));
        var curtain = Screen("curtain");
        Box("picture", curtain, 300, 300).Add<Image>();
        stage.Run(1);
        Input.Feed(new InputEvent.Moved(canvas.WorldRect.Centre + new Vector2(40, 0)));
        stage.Run(.1f);
        curtain.Destroy();
        Button("fight", Screen("page"), 300, 300);
        stage.Run(.1f);

        Tap(.1f);

        Assert.Equal(["fight"], log);
    }

    [Fact]
    public void Who_clicks_before_he_can_see_is_heard_if_he_goes_on()
    {
        Input.Feed(new InputEvent.Moved(canvas.WorldRect.Centre));
        stage.Run(1);
        Button("fight", Screen("page"), 300, 300);
        stage.Run(.1f);

        Tap(.2f);
        Tap(.2f);
        Assert.Empty(log);
        Tap(.2f);
        Tap(.2f);
        Assert.Equal(["fight"], log);
    }

    [Fact]
    public void Who_clicks_until_a_button_comes_is_heard_once_he_can_see_it()
    {
        Box("board", canvas, 300, 300).Add<Image>();
        stage.Run(1);
        Tap(.2f);
        Tap(.2f);
        Button("continue", canvas, 100, 100);

        for (var i = 0; i < 3; i++)
            Tap(.2f);
        Assert.Empty(log);
        Tap(.2f);
        Tap(.2f);
        Assert.Equal(["continue"], log);
    }

    [Fact]
    public void A_slow_frame_with_two_clicks_in_it_opens_one_window()
    {
        Button("open", canvas, 100, 100).Get<Button>()!.Clicked += () => Button("dimmer", Screen("window"), 300, 300);
        stage.Run(1);

        for (var i = 0; i < 2; i++)
        {
            Input.Feed(new InputEvent.Pressed(canvas.WorldRect.Centre));
            Input.Feed(new InputEvent.Released(canvas.WorldRect.Centre));
        }
        stage.Run(.1f);

        Assert.Equal(["open"], log);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_moved_a_list_clicks_what_lies_there_then(bool isPulled)
    {
        var list = Box("list", canvas, 200, 100);
        var rows = Box("rows", list, 200, 160);
        list.Add<Image>();
        list.Add(new Scroll { Content = rows });
        rows.Place = new(0, -30);
        foreach (var (name, x, y) in new[] { ("held", -60, 30), ("clicked", 0, 30), ("next", 0, -10) })
            Button(name, rows, 40, 30).Place = new(x, y);
        stage.Run(1);

        if (isPulled)
            stage.Drag("held", new Vector2(60, 0) * Canvas.Scale);
        else
        {
            Tap(0);
            Input.Feed(new InputEvent.Wheeled(canvas.WorldRect.Centre, new(0, -1)));
            stage.Run(.1f);
        }
        Tap(0);

        Assert.Equal(isPulled ? ["clicked"] : ["clicked", "next"], log);
    }

    [Fact]
    public void Content_pulled_over_its_end_springs_back()
    {
        var list = Box("list", canvas, 200, 100);
        var rows = Box("rows", list, 200, 300);
        list.Add<Image>();
        var scroll = list.Add(new Scroll { Content = rows });
        rows.Place = new(0, -100);
        stage.Run(.1f);
        Assert.Equal(1, scroll.At.Y, 3);

        stage.Drag("list", new(0, -120));
        Assert.True(scroll.At.Y > 1);
        stage.Run(1);

        Assert.Equal(1, scroll.At.Y, 3);
        Assert.Equal(default, scroll.Speed);
    }

    [Fact]
    public void A_focused_field_ends_before_the_click_elsewhere()
    {
        var field = Field();
        field.Ended += _ => log.Add("ended");
        Button("send", canvas, 50, 20).Place = new(200, 0);

        stage.Click("field");
        stage.Type("hey");
        stage.Click("send");

        Assert.Equal(["ended", "send"], log);
        Assert.Equal("hey", field.Text);
    }

    [Fact]
    public void Text_is_edited_with_keys_selection_and_clipboard()
    {
        var field = Field();
        field.Limit = 8;
        field.Submitted += t => log.Add($"submitted {t} {field.Submitting}");
        field.Ended += t => log.Add($"ended {t} {field.Submitting}");
        stage.Click("field");

        stage.Type("мир🎪 ok");
        stage.Press(Key.Home);
        stage.Press(Key.Right, shift: true, control: true);
        stage.Press(Key.X, control: true);
        Assert.Equal(("ok", "мир🎪 "), (field.Text, Input.Clipboard!));
        stage.Press(Key.End);
        stage.Press(Key.V, control: true);
        Assert.Equal("okмир🎪 ", field.Text);
        stage.Press(Key.Backspace);
        stage.Press(Key.Backspace);
        Assert.Equal("okмир", field.Text);
        stage.Press(Key.Enter);

        Assert.Equal(["submitted okмир True", "ended okмир True"], log);
        Assert.False(Input.Pressed(Key.Enter));
    }

    [Theory]
    [InlineData("half ½", "half ", "half")]
    [InlineData("Zoe\u0308", "Zoe\u0308", "Zo")]
    [InlineData("tom 👨‍👩‍👧", "tom ", "tom")]
    [InlineData("🇩🇪🇫🇷🇮🇹", "🇩🇪🇫🇷", "🇩🇪")]
    public void No_letter_is_cut_in_two(string typed, string kept, string erased)
    {
        var field = Field();
        field.Limit = 8;
        stage.Click("field");

        // an attribute cannot hold half a character
        stage.Type(typed.Replace('½', '\uD83D'));
        Assert.Equal(kept, field.Text);
        stage.Press(Key.Backspace);

        Assert.Equal(erased, field.Text);
    }

    [Fact]
    public void Escape_ends_typing_first_and_is_a_key_of_the_game_then()
    {
        Field();
        stage.Click("field");

        stage.Press(Key.Escape);
        Assert.False(Input.Pressed(Key.Escape));
        stage.Press(Key.Escape);
        Assert.True(Input.Pressed(Key.Escape));
        stage.Run(.02f);
        Assert.False(Input.Pressed(Key.Escape));
    }

    [Fact]
    public void In_a_group_the_old_toggle_goes_off_before_the_new_one_goes_on()
    {
        var group = new Node("group", canvas) { Size = new(200, 50) };
        group.Add<ToggleGroup>();
        var toggles = new[] { "a", "b" }
            .Select(name =>
            {
                var node = Box(name, group, 40, 40);
                node.Place = new(name == "a" ? -50 : 50, 0);
                node.Add<Panel>();
                var toggle = node.Add<Toggle>();
                toggle.Changed += on => log.Add($"{name} {on}");
                return toggle;
            })
            .ToArray();
        toggles[0].SetQuietly(true);

        stage.Click("b");
        stage.Click("b");
        toggles[1].Checked = true;

        Assert.Equal(["a False", "b True"], log);
    }

    [Fact]
    public void A_faded_part_disables_its_buttons_and_can_let_touches_through()
    {
        Button("below", canvas, 100, 100);
        var cover = new Node("cover", canvas) { Size = new(100, 100) };
        var fade = cover.Add<Fade>();
        Button("above", cover, 100, 100);

        fade.Interactable = false;
        stage.ClickAt(cover.World);
        Assert.Empty(log);
        Assert.Equal(ControlState.Disabled, cover.Children[0].Get<Button>()!.State);
        fade.Touches = false;
        stage.Run(Input.DoubleClickTime);
        stage.ClickAt(cover.World);
        Assert.Equal(["below"], log);
    }

    [Fact]
    public void What_has_shrunk_to_nothing_takes_no_clicks()
    {
        var below = Button("below", canvas, 100, 100);
        Button("above", canvas, 20, 20).Scale = default;

        stage.ClickAt(below.World + new Vector2(60, 60));

        Assert.Equal(["below"], log);
    }

    [Fact]
    public void Keys_reach_every_control_in_turn()
    {
        Button("first", canvas, 50, 20).Place = new(-100, 0);
        Button("second", canvas, 50, 20).Place = new(100, 0);
        var slider = Box("slider", canvas, 100, 10);
        slider.Place = new(0, 50);
        slider.Add<Panel>();
        slider.Add<Slider>().Max = 20;

        stage.Press(Key.Tab);
        stage.Press(Key.Enter);
        stage.Press(Key.Tab);
        stage.Press(Key.Space);
        stage.Press(Key.Tab);
        stage.Press(Key.Right);

        Assert.Equal(["first", "second"], log);
        Assert.Equal(1, slider.Get<Slider>()!.Value);
    }

    [Fact]
    public void Keys_scroll_to_what_a_list_hides_but_not_to_what_no_scrolling_shows()
    {
        var list = Box("list", canvas, 200, 100);
        var rows = Box("rows", list, 200, 400);
        list.Add<Image>();
        list.Add<Mask>();
        list.Add(new Scroll { Content = rows });
        rows.Place = new(0, -150);
        // rows that are used again stand in any order
        foreach (
            var (name, y) in new[] { ("last", -180), ("first", 180), ("beyond", -300), ("covered", 0), ("middle", 60) }
        )
            Button(name, rows, 100, 20).Place = new(0, y);
        Box("cover", rows, 100, 20).Add<Image>();
        Button("after", canvas, 50, 20).Place = new(0, 100);

        for (var i = 0; i < 5; i++)
        {
            stage.Press(Key.Tab);
            stage.Press(Key.Enter);
        }

        Assert.Equal(["first", "middle", "last", "after", "first"], log);
        Assert.Equal(1, list.Get<Scroll>()!.At.Y, 3);
    }

    [Fact]
    public void Keys_scroll_on_when_the_list_has_taken_back_the_row_where_they_began()
    {
        Button("before", canvas, 50, 20).Place = new(0, 100);
        var list = Box("list", canvas, 200, 100);
        var rows = Box("rows", list, 200, 400);
        list.Add<Image>();
        list.Add(new Scroll { Content = rows });
        rows.Place = new(0, -150);
        Button("first", rows, 100, 20).Place = new(0, 180);
        Button("second", rows, 100, 20).Place = new(0, 60);
        stage.Press(Key.Tab);
        stage.Press(Key.Tab);
        stage.Press(Key.Down);
        stage["first"].Active = false;
        var at = list.Get<Scroll>()!.At.Y;

        stage.Press(Key.Down);
        Assert.True(list.Get<Scroll>()!.At.Y < at);
        stage.Press(Key.Tab);
        stage.Press(Key.Enter);

        Assert.Equal(["second"], log);
        canvas.Destroy();
        stage.Run(.1f);
        Assert.Null(Input.Focus);
    }

    [Fact]
    public void A_pointer_that_is_lost_lets_go_where_it_was_and_clicks_nothing()
    {
        var slider = Box("slider", canvas, 100, 10);
        slider.Add<Panel>();
        slider.Add<Slider>();
        Button("button", canvas, 50, 20).Place = new(0, 50);

        Hold(slider, new(25, 0));
        Hold(stage["button"], default);
        stage.Click("button");

        Assert.Equal(.75f, slider.Get<Slider>()!.Value, 2);
        Assert.Equal(["button"], log);

        void Hold(Node node, Vector2 by)
        {
            Input.Feed(new InputEvent.Pressed(node.WorldRect.Centre));
            Input.Feed(new InputEvent.Moved(node.WorldRect.Centre + by * Canvas.Scale));
            Input.Feed(new InputEvent.Lost());
            stage.Run(.1f);
            Assert.False(Input.AnyHeld);
        }
    }

    [Fact]
    public void Keys_do_not_press_a_button_through_what_covers_it()
    {
        Button("below", canvas, 50, 20);
        stage.Press(Key.Tab);
        Box("dimmer", canvas, 300, 300).Add<Image>();

        stage.Press(Key.Enter);

        Assert.Empty(log);
    }

    [Fact]
    public void Who_clicks_twice_on_what_goes_with_the_press_does_not_reach_what_lay_below()
    {
        Button("below", canvas, 100, 100);
        var bubble = Box("bubble", canvas, 20, 20);
        Button("skin", bubble, 20, 20).Add<Bubble>();

        stage.ClickAt(canvas.WorldRect.Centre);
        stage.Run(.1f);
        stage.ClickAt(canvas.WorldRect.Centre);
        Assert.Empty(log);
        stage.Run(Input.DoubleClickTime);
        stage.ClickAt(canvas.WorldRect.Centre);

        Assert.Equal(["below"], log);
    }

    [Theory]
    [InlineData(Key.Home, 0)]
    [InlineData(Key.Left, 4)]
    [InlineData(Key.Right, 7)]
    [InlineData(Key.End, 12)]
    public void A_double_click_selects_a_word_and_keys_leave_it(Key key, int caret)
    {
        var field = Field();
        field.Text = "Old Tin Drum";
        var letter = field.Label.Glyph(5).Centre * Canvas.Scale + field.Label.Node.World;

        stage.ClickAt(letter);
        stage.ClickAt(letter);
        Assert.Equal("Tin", field.Selected);
        stage.Press(key);

        Assert.Equal((caret, caret), field.Selection);
    }

    [Fact]
    public void Composed_text_is_shown_in_place_of_the_selection_and_counts_only_when_it_is_done()
    {
        var field = Field();
        field.Text = "old";
        stage.Click("field");
        stage.Press(Key.A, control: true);

        Input.Feed(new InputEvent.Composed("e'"));
        stage.Run(.1f);
        Assert.Equal(("", "e'"), (field.Text, field.Label.Text));
        stage.Type("é");

        Assert.Equal(("é", "é"), (field.Text, field.Label.Text));
    }

    [Fact]
    public void Text_that_wraps_is_walked_line_by_line_behind_its_window()
    {
        var field = Field(wraps: true);
        stage.Click("field");
        stage.Type("We know every part, and one day somebody will fall ill.");
        Assert.True(field.Label.Node.Place.Y > 20);

        for (var line = 0; line < 9; line++)
            stage.Press(Key.Up);
        Assert.Equal(0, field.Label.Node.Place.Y);
        stage.Press(Key.Home);
        stage.Press(Key.Down, shift: true);
        Assert.Equal(field.Label.Glyph(0).X, field.Label.Glyph(field.Selected.Length).X);
        Assert.InRange(field.Selected.Length, 5, 20);
    }

    Field Field(bool wraps = false)
    {
        var node = Box("field", canvas, 100, 20);
        node.Add<Panel>();
        var text = Box("text", node, 90, 20);
        var label = text.Add<Label>();
        label.Wrap = wraps;
        var field = new Field { Label = label };
        node.Add(field);
        return field;
    }

    /// <summary>Clicks as the player does, who sees what lies there only when it is too late.</summary>
    void Tap(float pause, Vector2 beside = default)
    {
        Input.Feed(new InputEvent.Pressed(canvas.WorldRect.Centre + beside));
        stage.Run(.01f);
        Input.Feed(new InputEvent.Released(canvas.WorldRect.Centre + beside));
        stage.Run(.01f + pause);
    }

    static Node Screen(string name)
    {
        var node = new Node(name);
        node.Add<Canvas>().Order = Scenes.Current.Children.Count;
        return node;
    }

    Node Button(string name, Node parent, float width, float height)
    {
        var node = Box(name, parent, width, height);
        node.Add<Panel>();
        node.Add<Button>().Clicked += () => log.Add(name);
        return node;
    }

    static Node Box(string name, Node parent, float width, float height) =>
        new(name, parent) { Size = new(width, height) };

    sealed class Price : Component, ISpends;

    sealed class Show : Component, IAtOnce;

    sealed class Bubble : Component, IPress
    {
        public void Down(PointerEvent e) => Node.Parent!.Destroy();

        public void Up(PointerEvent e) { }
    }
}
