namespace Vendral.Engine;

/// <summary>Places rectangles in rows, columns and cells where something changed, and nowhere else.</summary>
public static class Layout
{
    /// <summary>Says that an object's children, size or place changed.</summary>
    internal static void Touch(Node? node) { }
}
