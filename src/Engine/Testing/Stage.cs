using System.Diagnostics;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// A whole game without a window, driven step by step: clicks and keys go the way that a player's go. Several run side
/// by side, each on its thread.
/// </summary>
public sealed class Stage : IDisposable
{
    readonly List<LogLine> lines = [];

    public Stage(
        int seed = 1,
        Vector2? size = null,
        string? content = null,
        string? user = null,
        string? profile = null
    )
        : this(SetupOf(seed, size, content, user, profile)) { }

    public Stage(Setup setup)
    {
        Context = new(setup);
        Log.Written += lines.Add;
    }

    public Context Context { get; }

    /// <summary>Real seconds for work on other threads of which <see cref="Background"/> does not know.</summary>
    public float Grace { get; set; } = 15;

    /// <summary>All that was logged.</summary>
    public IReadOnlyList<LogLine> Lines => lines;

    /// <summary>What went wrong, for a test to expect none.</summary>
    public IEnumerable<string> Errors => lines.Where(l => l.Level == LogLevel.Error).Select(l => l.ToString());

    /// <summary>The first active object with these names above each other, like "hub/settings"; others may lie between.</summary>
    public Node this[string path] =>
        Find(path) ?? throw new KeyNotFoundException($"No object {path} is active.\n{Tree()}");

    public static Setup SetupOf(int seed, Vector2? size, string? content, string? user, string? profile) =>
        new()
        {
            Seed = seed,
            Screen = size ?? new(1280, 720),
            Content = content ?? new Setup().Content,
            User = user,
            Profile = profile,
        };

    public Node? Find(string path)
    {
        var names = path.Split('/');
        return Scenes.All.Select(s => Find(s, names, 0)).FirstOrDefault(n => n != null);
    }

    public void Run(float seconds)
    {
        for (var frames = (int)MathF.Ceiling(seconds * 60 - .001f); frames > 0; frames--)
            Frame();
    }

    /// <summary>Runs until something holds, and fails after so many seconds of the game.</summary>
    public void Until(Func<bool> condition, float atMost = 10, string what = "what was waited for")
    {
        for (var frames = (int)(atMost * 60); frames > 0; frames--)
        {
            if (condition())
                return;
            Frame();
        }
        var late = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Errors.Any() || Stopwatch.GetElapsedTime(late).TotalSeconds > Math.Min(atMost, Grace))
                throw new TimeoutException($"{what} did not happen within {atMost} s.\n{string.Join('\n', Errors)}");
            Frame();
        }
    }

    /// <summary>Presses and releases the middle of an object, which must be in reach.</summary>
    public void Click(string path)
    {
        var node = this[path];
        Layout.Now();
        var hit = Input.Hit(node.WorldRect.Centre)?.Node;
        for (var above = hit; above != node; above = above.Parent)
            if (above == null)
                throw new InvalidOperationException(
                    $"{node} is covered by {hit?.ToString() ?? "nothing that can be touched"}."
                );
        Click(node);
    }

    /// <summary>Clicks the middle of an object, and lets pass the time in which that would count for what was there before.</summary>
    public void Click(Node node)
    {
        var place = node.WorldRect.Centre;
        while (!Input.Look().IsMeant(Input.Hit(place)?.Node, place))
        {
            Frame();
            place = node.WorldRect.Centre;
        }
        ClickAt(place);
    }

    /// <summary>Clicks a place in virtual pixels, as soon as it can be seen what lies there.</summary>
    public void ClickAt(Vector2 place)
    {
        while (!Input.Look().IsSeen)
            Frame();
        Input.Feed(new InputEvent.Pressed(place));
        Frame();
        Input.Feed(new InputEvent.Released(place));
        Frame();
    }

    /// <summary>Pulls an object by some virtual pixels within a quarter of a second.</summary>
    public void Drag(string path, Vector2 by)
    {
        const int Steps = 15;
        Layout.Now();
        var from = this[path].WorldRect.Centre;
        Input.Feed(new InputEvent.Pressed(from));
        for (var i = 1; i <= Steps; i++)
        {
            Input.Feed(new InputEvent.Moved(from + by * i / Steps));
            Frame();
        }
        Input.Feed(new InputEvent.Released(from + by));
        Frame();
    }

    public void Type(string text)
    {
        Input.Feed(new InputEvent.Typed(text));
        Frame();
    }

    /// <summary>Presses a key, as soon as it can be seen what that would answer.</summary>
    public void Press(Key key, bool shift = false, bool control = false)
    {
        while (!Input.Look().IsSeen)
            Frame();
        Input.Feed(new InputEvent.KeyDown(key, shift, control));
        Input.Feed(new InputEvent.KeyUp(key));
        Frame();
    }

    /// <summary>Gives the window another size, until the next picture is taken.</summary>
    public void Resize(int width, int height) => Screen.Fit(width, height);

    public SKBitmap Picture() => Painter.Picture((int)Context.Setup.Screen.X, (int)Context.Setup.Screen.Y);

    public void Dispose()
    {
        Background.Finish();
        Context.Dispose();
    }

    /// <summary>All active objects by name, for messages.</summary>
    public static string Tree()
    {
        var text = new System.Text.StringBuilder();
        foreach (var scene in Scenes.All)
            Write(scene, 0);
        return text.ToString();

        void Write(Node node, int depth)
        {
            if (!node.Active)
                return;
            var parts = string.Join(' ', node.Components.Select(c => c.GetType().Name));
            text.Append(' ', depth * 2).Append(node.Name).Append(" [").Append(parts).AppendLine("]");
            foreach (var child in node.Children)
                Write(child, depth + 1);
        }
    }

    static void Frame()
    {
        Background.Finish();
        Loop.Frame();
    }

    /// <summary>"slots[2]" is the third of the objects named "slots" that lie side by side.</summary>
    static bool IsNamed(Node node, string name) =>
        name.EndsWith(']')
            ? name == $"{node.Name}[{node.Parent?.Children.Take(node.Index).Count(c => c.Name == node.Name)}]"
            : name == node.Name;

    static Node? Find(Node node, string[] names, int from)
    {
        if (!node.Active)
            return null;
        if (IsNamed(node, names[from]) && ++from == names.Length)
            return node;
        foreach (var child in node.Children)
            if (Find(child, names, from) is { } found)
                return found;
        return null;
    }
}
