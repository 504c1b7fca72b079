/*
 * Lays its node over the source's world rectangle when enabled and in each LateUpdate, then has
 * Painter draw the source again; without a source, or once it is Gone, nothing moves or is drawn.
 */
namespace Vendral.Engine;

/// <summary>Shows another object once more, in its place but over whatever covers it.</summary>
public sealed class Mirror : Graphic
{
    public Node? Source;

    public override void Draw(Pen pen)
    {
        if (Source is { Gone: false } source)
            Painter.Again(pen, source);
    }

    protected override void Enabled() => Follow();

    protected override void LateUpdate() => Follow();

    void Follow()
    {
        if (Source is not { Gone: false } source)
            return;
        var rect = source.WorldRect;
        var above = Node.Parent!;
        var (low, high) = (above.ToLocal(rect.Low), above.ToLocal(rect.High));
        Node.Size = high - low;
        // Position places the pivot: low 10, size 40 and pivot .5 give 30.
        Node.Position = low + Node.Size * Node.Pivot;
    }
}
