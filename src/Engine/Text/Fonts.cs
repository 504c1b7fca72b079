using HarfBuzzSharp;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// The font files beside the program. What a text's own font lacks is taken from the others, in order of their names.
/// </summary>
sealed class Fonts : IDisposable
{
    readonly Dictionary<string, Face> faces = [];
    readonly string[] names =
    [
        .. Directory
            .EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "fonts"), "*.ttf")
            .Select(f => Path.GetFileNameWithoutExtension(f))
            .Order(StringComparer.Ordinal),
    ];

    public IReadOnlyList<string> Names => names;

    public Face this[string name] => faces.TryGetValue(name, out var face) ? face : faces[name] = new(name);

    /// <summary>The first other font that has the character, or null.</summary>
    public Face? Instead(Face own, int character)
    {
        foreach (var name in names)
            if (this[name] is var face && face != own && face.Has(character))
                return face;
        return null;
    }

    public void Dispose()
    {
        foreach (var face in faces.Values)
            face.Dispose();
    }

    public sealed class Face : IDisposable
    {
        readonly SKTypeface typeface;
        readonly HarfBuzzSharp.Face shapes;
        readonly Font shaper;

        public Face(string name)
        {
            var file = Path.Combine(AppContext.BaseDirectory, "fonts", name + ".ttf");
            typeface = SKTypeface.FromFile(file) ?? throw new FileNotFoundException($"No font \"{name}\"", file);
            using var blob = Blob.FromFile(file);
            shapes = new(blob, 0);
            shaper = new(shapes);
            shaper.SetFunctionsOpenType();
            shaper.SetScale(Unit, Unit);
            Drawn = new(typeface)
            {
                Subpixel = true,
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.None,
            };
        }

        /// <summary>Shaped places are in this part of the letters' size.</summary>
        public const int Unit = 1 << 14;

        /// <summary>One for all sizes: set the size before each use.</summary>
        public SKFont Drawn { get; }

        public bool Has(int character) => shaper.TryGetNominalGlyph((uint)character, out _);

        public void Shape(HarfBuzzSharp.Buffer buffer) => shaper.Shape(buffer);

        public void Dispose()
        {
            Drawn.Dispose();
            shaper.Dispose();
            shapes.Dispose();
            typeface.Dispose();
        }
    }
}
