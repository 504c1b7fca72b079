using System.Numerics;

namespace Vendral.Engine;

/// <summary>The parts of a look as sprites, for one set of colours, one size and one direction.</summary>
sealed class Costume(Rig rig, Vector2 foot, string drawing, int size, bool mirrored) : IDisposable
{
    /// <summary>One quad: the matrix brings the unit square to the part's place in the resting figure.</summary>
    public readonly record struct Part(int Bone, Sprite Sprite, Matrix3x2 Square);

    /// <summary>Virtual pixels to a unit of the drawing for a usual figure in battle.</summary>
    public const float Usual = .3f * Canvas.Scale;

    /// <summary>Each size is half as large again; the smallest serves for all lanes.</summary>
    const float Step = 1.5f;

    Task<Part[]>? baking;
    float sharpness;

    /// <summary>All outlines, then all fills, back to front: so the figure has one contour without seams.</summary>
    public Part[] Parts { get; private set; } = [];

    /// <summary>The size to bake for something that is drawn with so many virtual pixels to a unit of the drawing.</summary>
    public static int Size(float scale) =>
        // a little more is let through, or a figure that bounces would be baked twice
        Math.Clamp((int)MathF.Ceiling(MathF.Log(scale / (Usual * 1.1f), Step)), 0, 6);

    /// <summary>Starts what must be baked, also when the window became larger since; old parts serve meanwhile.</summary>
    public Task Prepare()
    {
        var needed = MathF.Pow(1.25f, MathF.Ceiling(MathF.Log(Screen.Sharpness, 1.25f) - .01f));
        if (baking != null && needed == sharpness)
            return baking;
        sharpness = needed;
        return baking = Bake();
    }

    /// <summary>Whether there is anything to draw.</summary>
    public bool Settle(bool wait)
    {
        var task = Prepare();
        if (!wait && !task.IsCompletedSuccessfully)
            return Parts.Length > 0;
        var parts = baking!.GetAwaiter().GetResult();
        if (parts != Parts)
        {
            Dispose();
            Parts = parts;
        }
        return true;
    }

    public void Dispose()
    {
        foreach (var part in Parts)
            part.Sprite.Dispose();
        Parts = [];
    }

    async Task<Part[]> Bake()
    {
        var shown = Usual * MathF.Pow(Step, size);
        var scale = shown * sharpness * 1.6f;
        var line = MathF.Pow(Usual / shown, .55f);
        var baked = await Bakery.Bake(drawing, new(scale, line, mirrored)).ConfigureAwait(false);
        var parts = (
            from bone in rig.Drawn
            from part in baked
            where part.Name == rig.Bones[bone].Name
            select (Bone: bone, Part: part)
        ).ToList();
        return
        [
            .. parts.Select(p => Quad(p.Bone, p.Part.Name, p.Part.Outline)),
            .. parts.Select(p => Quad(p.Bone, p.Part.Name, p.Part.Fill)),
        ];

        Part Quad(int bone, string name, Piece piece)
        {
            var place = piece.Place;
            return new(
                bone,
                new(name, piece.Picture()),
                new Matrix3x2(
                    place.Width / scale,
                    0,
                    0,
                    place.Height / scale,
                    place.Left / scale - foot.X,
                    foot.Y - place.Bottom / scale
                )
            );
        }
    }
}
