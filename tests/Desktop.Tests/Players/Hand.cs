using Vendral.Desktop.Tours;

namespace Vendral.Desktop.Tests.Players;

/// <summary>The eyes and the finger of a player: he presses only what he sees and reaches.</summary>
sealed class Hand(Visit visit)
{
    readonly List<string> clicks = [];

    /// <summary>The last that he clicked, for the message of a failure.</summary>
    public string Trail => string.Join(" > ", clicks.TakeLast(8));

    Stage Stage => visit.Stage;

    /// <summary>The first control with these names above each other that would answer to a click.</summary>
    public Control? Find(string path)
    {
        var names = path.Split('/');
        return Named(names).FirstOrDefault(control => control.Usable && Reach.Hits(control.Node));
    }

    public bool Sees(string path) => Find(path) != null;

    /// <summary>Whatever is shown under these names, pressed or not, such as a badge.</summary>
    public bool Shows(string path) => Stage.Find(path) != null;

    /// <summary>Clicks, and gives the game a moment to answer. False where there is nothing to click.</summary>
    public bool TryClick(string path, float wait = .3f)
    {
        if (Find(path) is not { } control)
            return false;
        Click(control.Node, wait);
        return true;
    }

    public void Click(Node node, float wait = .3f)
    {
        clicks.Add($"{node.Parent?.Name}/{node.Name}");
        Stage.Click(node);
        Settle(wait);
    }

    /// <summary>A control that many have, of this one.</summary>
    public void ClickIn(Node owner, string control, float wait = .3f) =>
        Click(owner.Below<Control>().First(part => part.Node.Name == control).Node, wait);

    /// <summary>Also clicks what a list hides: he scrolls there first.</summary>
    public bool TryClickInList(string path, float wait = .3f)
    {
        if (Named(path.Split('/')).FirstOrDefault(control => control.Usable) is not { } control)
            return false;
        ScrollTo(control.Node);
        if (!Reach.Hits(control.Node))
            return false;
        Click(control.Node, wait);
        return true;
    }

    public void ScrollTo(Node node)
    {
        if (node.Parent?.Above<Scroll>() is not { } scroll)
            return;
        var way = scroll.Node.WorldRect.Centre - node.WorldRect.Centre;
        scroll.Stop();
        scroll.Content.World += new Vector2(scroll.X ? way.X : 0, scroll.Y ? way.Y : 0);
        // past its end the list springs back
        Stage.Run(.4f);
    }

    public void Settle(float seconds)
    {
        Stage.Run(seconds);
        // at the till the game waits for him under its cover
        Stage.Until(
            () => !visit.Router.IsLoadingActive || Sees("boxOffice/payButton"),
            30,
            "The rising of the curtain"
        );
    }

    static IEnumerable<Control> Named(string[] names) =>
        Scenes.All.SelectMany(scene => scene.Below<Control>()).Where(control => IsNamed(control.Node, names));

    static bool IsNamed(Node node, string[] names)
    {
        if (node.Name != names[^1])
            return false;
        var rest = names.Length - 2;
        for (var above = node.Parent; above != null && rest >= 0; above = above.Parent)
            if (above.Name == names[rest])
                rest--;
        return rest < 0;
    }
}
