namespace Vendral.Desktop.Gallery;

static class Tabs
{
    /// <summary>Fills a row with a tab for each choice, named as it reads, and opens the first.</summary>
    public static void Fill<T>(Node row, Node tab, IEnumerable<T> choices, Func<T, string> name, Action<T> open)
    {
        foreach (var choice in choices)
            tab.Copy(row, name(choice)).Need<Toggle>().Changed += on =>
            {
                if (on)
                    open(choice);
            };
        row.Children[0].Need<Toggle>().Checked = true;
    }

    /// <summary>A copy that is named after the text on its label.</summary>
    public static Node Copy(this Node prototype, Node parent, string text)
    {
        var copy = prototype.Copy(parent);
        copy.Name = copy.Below<Label>(true).First().Text = text;
        return copy;
    }
}
