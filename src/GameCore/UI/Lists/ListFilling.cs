namespace Vendral.GameCore.UI.Lists;

public static class ListFilling
{
    /// <summary>A new copy of the template for each item, in place of all that the list held.</summary>
    public static void Fill<T>(this Node list, IEnumerable<T> items, Node template, Action<Node, T> bind)
    {
        foreach (var row in list.Children.ToArray())
            row.Destroy();
        foreach (var item in items)
            bind(template.Copy(list), item);
    }
}
