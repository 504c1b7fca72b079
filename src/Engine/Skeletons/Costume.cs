using System.Numerics;

namespace Vendral.Engine;

/// <summary>The parts of a look as sprites, for one set of colours, one size and one direction.</summary>
sealed class Costume(Rig rig, Vector2 foot, string drawing, int size, bool mirrored) : IDisposable
{
    /// <summary>One quad: the matrix brings the unit square to the part's place in the resting figure.</summary>
    public readonly record struct Part(int Bone, Sprite Sprite, Matrix3x2 Square);

    Finish finish;
    Task<Part[]>? baking;

    /// <summary>All outlines, then all fills, back to front: so the figure has one contour without seams.</summary>
    public Part[] Parts { get; private set; } = [];

    /// <summary>Bakes it, also when the window became sharper since; the old parts serve meanwhile.</summary>
    public Task Prepare()
    {
        var needed = Finish.Of(size, mirrored);
        if (baking != null && finish == needed)
            return baking;
        if (!IsWorn)
            Drop(baking);
        (finish, baking) = (needed, Sew(needed));
        return baking;
    }

    /// <summary>Takes what is baked; nothing shows before, unless the caller waits for it.</summary>
    public void Settle(bool wait)
    {
        if (!Prepare().IsCompleted && !wait)
        {
            Context.Current.Part<Baking>().Lacks = true;
            return;
        }
        var parts = baking!.GetAwaiter().GetResult();
        if (parts == Parts)
            return;
        Drop(Parts);
        Parts = parts;
    }

    public void Dispose()
    {
        if (!IsWorn)
            Drop(baking);
        Drop(Parts);
        (baking, Parts) = (null, []);
    }

    /// <summary>The parts that were baked last are those in use.</summary>
    bool IsWorn => baking is { IsCompletedSuccessfully: true } && baking.Result == Parts;

    static void Drop(Task<Part[]>? unworn) =>
        unworn?.ContinueWith(done => Drop(done.Result), TaskContinuationOptions.OnlyOnRanToCompletion);

    static void Drop(Part[] parts)
    {
        foreach (var part in parts)
            part.Sprite.Dispose();
    }

    async Task<Part[]> Sew(Finish finish)
    {
        var baked = await Bakery.Bake(drawing, finish).ConfigureAwait(false);
        var worn = (
            from bone in rig.Drawn
            from part in baked
            where part.Name == rig.Bones[bone].Name
            select (Bone: bone, Part: part)
        ).ToList();
        return [.. worn.Select(w => Quad(w.Bone, w.Part.Outline)), .. worn.Select(w => Quad(w.Bone, w.Part.Fill))];

        Part Quad(int bone, Piece piece)
        {
            var (s, place) = (1 / finish.Scale, piece.Place);
            var corner = new Vector2(place.Left * s - foot.X, foot.Y - place.Bottom * s);
            return new(
                bone,
                new(rig.Bones[bone].Name, piece.Picture()),
                new(place.Width * s, 0, 0, place.Height * s, corner.X, corner.Y)
            );
        }
    }
}
