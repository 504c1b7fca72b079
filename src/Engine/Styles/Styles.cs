namespace Vendral.Engine;

/// <summary>The looks that all screens share, from content/ui/styles.xml.</summary>
public static class Styles
{
    static StyleSheet Sheet => Context.Current.Part<StyleState>().Sheet;

    public static IReadOnlyCollection<string> BoxNames => Sheet.Boxes;

    /// <summary>How a box looks. A <see cref="FormatException"/> tells that there is no such style.</summary>
    public static Style Get(string name) => Sheet.Box(name);

    /// <summary>How text looks on something in that state.</summary>
    public static TextStyle Text(string name, ControlState state = ControlState.Normal) => Sheet.Text(name, state);

    /// <summary>Reads the file again; what asks for a style from now on gets its new look.</summary>
    public static void Reload() => Context.Current.Part<StyleState>().Reload();

    /// <summary>
    /// Gives back the pictures of all boxes that were not in sight for so many seconds. They are baked again when they are
    /// needed.
    /// </summary>
    public static void ForgetUnseen(float seconds) => Sheet.ForgetUnseen(Loop.Count - (long)(seconds / Loop.Step));

    /// <summary>Lets <see cref="Check"/> read every style and font.</summary>
    public static void AddCheck() => Check.Add("styles", _ => Context.Current.Part<StyleState>().ReadAll());
}

sealed class StyleState : IDisposable
{
    const string key = "ui/styles";

    StyleSheet? sheet;

    public StyleState() => Screen.Sharpened += () => sheet?.GiveBack();

    public StyleSheet Sheet => sheet ??= Check.OrStandIn(Read, StyleSheet.StandIn);

    public void Reload()
    {
        sheet?.Dispose();
        sheet = null;
    }

    /// <summary>Whatever is read reports its own faults.</summary>
    public void ReadAll()
    {
        foreach (var name in Sheet.Boxes)
            Sheet.Box(name);
        foreach (var name in Sheet.Texts)
            Sheet.Text(name, ControlState.Normal);
        var fonts = Context.Current.Part<Fonts>();
        foreach (var name in fonts.Names)
            _ = fonts[name];
    }

    public void Dispose() => sheet?.Dispose();

    static StyleSheet Read() =>
        Assets.Find(key, ".xml") is { } file
            ? new(file.Name, file.Text)
            : throw new ContentException($"{key}.xml", 0, "the file is missing");
}
