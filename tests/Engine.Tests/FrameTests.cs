namespace Vendral.Engine.Tests;

/// <summary>What the modules promise together, within one frame.</summary>
public sealed class FrameTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> log = [];
    readonly Node canvas = new("canvas");

    public FrameTests() => canvas.Add<Canvas>();

    public void Dispose()
    {
        var errors = stage.Errors.ToList();
        stage.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void The_steps_of_a_frame_keep_their_order()
    {
        var button = Card(canvas);
        // until it can have been seen
        stage.Run(1);
        Input.Feed(new InputEvent.Pressed(button.Node.World));
        Loop.Frame();
        // asked for in the wrong order
        After(Wait.EndOfFrame(), "end of frame").Forget();
        Tween.Later(canvas, 0, () => log.Add("tween"));
        canvas.Add(new Teller(log));
        After(Wait.NextFrame(), "wait").Forget();
        button.Clicked += () => log.Add("click");
        Input.Feed(new InputEvent.Released(button.Node.World));

        Loop.Frame();

        Assert.Equal(["click", "wait", "started", "fixed", "update", "tween", "late", "end of frame"], log);

        async Task After(Task wait, string what)
        {
            await wait;
            log.Add(what);
        }
    }

    [Fact]
    public void A_card_may_destroy_all_cards_in_its_own_click()
    {
        var hand = new Node("hand", canvas).Add<Row>().Node;
        hand.Add<FitContent>();
        Card(hand).Clicked += () =>
        {
            foreach (var card in hand.Children.ToArray())
                card.Destroy();
            Layout.Now();
            log.Add($"{hand.Children.Count} cards, {hand.Size.X} wide");
        };
        Card(hand);

        stage.Click("card");

        Assert.Equal(["0 cards, 0 wide"], log);
    }

    [Fact]
    public void A_handler_that_moves_a_list_hears_of_it_in_the_next_frame()
    {
        var view = new Node("view", canvas) { Size = new(100) };
        var rows = new Node("rows", view) { Size = new(100, 1000) };
        var scroll = view.Add(new Scroll { Content = rows });
        scroll.Changed += () =>
        {
            log.Add($"frame {Loop.Count}");
            rows.Place = new(0, 20);
        };

        rows.Place = new(0, 10);
        stage.Run(.1f);

        Assert.Equal(["frame 1", "frame 2"], log);
    }

    static Button Card(Node parent)
    {
        var node = new Node("card", parent) { Size = new(40, 50) };
        node.Add<Image>();
        return node.Add<Button>();
    }

    sealed class Teller(List<string> log) : Component
    {
        protected override void Started() => log.Add("started");

        protected override void FixedStep() => log.Add("fixed");

        protected override void Update() => log.Add("update");

        protected override void LateUpdate() => log.Add("late");
    }
}
