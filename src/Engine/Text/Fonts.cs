using HarfBuzzSharp;
using SkiaSharp;

namespace Vendral.Engine;

/// <summary>
/// The font files beside the program. What a text's own font lacks is taken from the others, in order of their names;
/// so is all of it where the file is broken or missing. Then the computer's fonts are asked. A letter that none has is a
/// box.
/// </summary>
sealed class Fonts : IDisposable
{
    readonly string folder = Context.Current.Setup.Fonts;
    readonly Dictionary<string, Face> faces = [];
    readonly SystemFonts system = new();

    public Fonts()
    {
        var files = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.ttf") : [];
        Names = [.. files.Select(f => Path.GetFileNameWithoutExtension(f)).Order(StringComparer.Ordinal)];
    }

    public IReadOnlyList<string> Names { get; }

    public Face this[string name] => faces.TryGetValue(name, out var face) ? face : faces[name] = Read(name);

    /// <summary>The first other font that has the character, or null.</summary>
    public Face? Instead(Face own, int character)
    {
        foreach (var name in Names)
            if (this[name] is var face && face != own && face.Has(character))
                return face;
        return system.With(character);
    }

    public void Dispose()
    {
        foreach (var face in faces.Values)
            face.Dispose();
        system.Dispose();
    }

    Face Read(string name)
    {
        var file = Path.Combine(folder, name + ".ttf");
        var face = new Face(file);
        if (!face.Has('a'))
            Check.Report(new($"fonts/{name}.ttf", 0, "expected a TrueType font with Latin letters"));
        return face;
    }

    /// <summary>One file. One that cannot be read has no letters.</summary>
    public sealed class Face : IDisposable
    {
        /// <summary>Shaped places are in this part of the letters' size.</summary>
        public const int Unit = 1 << 14;

        /// <summary>The room of a letter that the font lacks, as a share of its size.</summary>
        public const float BoxWidth = .6f;

        /// <summary>The file, of which the computer reads only what is used: its own fonts take hundreds of megabytes.</summary>
        readonly SKData? data;
        readonly Lazy<SKFont> drawn;
        readonly HarfBuzzSharp.Face shapes;
        readonly Font shaper;

        public Face(string file)
        {
            Name = Path.GetFileNameWithoutExtension(file);
            data = SKData.Create(file);
            using var blob = data == null ? Blob.Empty : new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly);
            shapes = new(blob, 0);
            shaper = new(shapes);
            shaper.SetFunctionsOpenType();
            shaper.SetScale(Unit, Unit);
            drawn = new(() =>
                new(data == null ? null : SKTypeface.FromData(data)) { Subpixel = true, Hinting = SKFontHinting.None }
            );
        }

        /// <summary>That of the file.</summary>
        public string Name { get; }

        public bool Has(int character) => shaper.TryGetNominalGlyph((uint)character, out _);

        /// <summary>Fonts of coloured pictures have characters without an outline.</summary>
        public bool Draws(int character)
        {
            if (!shaper.TryGetNominalGlyph((uint)character, out var id))
                return false;
            using var outline = Outline((ushort)id, 12);
            return outline is { IsEmpty: false };
        }

        public void Shape(HarfBuzzSharp.Buffer buffer) => shaper.Shape(buffer);

        /// <summary>The shape of a glyph on its baseline, y downwards.</summary>
        public SKPath? Outline(ushort id, float size)
        {
            if (id != 0)
            {
                drawn.Value.Size = size;
                return drawn.Value.GetGlyphPath(id);
            }
            var box = SKPath.ParseSvgPathData("M8 0V-70H52V0ZM15-7H45V-63H15Z");
            box.Transform(SKMatrix.CreateScale(size / 100, size / 100));
            return box;
        }

        public void Dispose()
        {
            if (drawn.IsValueCreated)
            {
                drawn.Value.Typeface?.Dispose();
                drawn.Value.Dispose();
            }
            shaper.Dispose();
            shapes.Dispose();
            data?.Dispose();
        }
    }
}
