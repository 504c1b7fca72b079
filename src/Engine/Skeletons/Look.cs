namespace Vendral.Engine;

/// <summary>
/// How a figure appears: a rig dressed in a drawing, its colours for each side, and which of the rig's animations
/// serves as its run, its attack and so on.
/// </summary>
public sealed class Look : IDisposable
{
    readonly Dictionary<string, Movement> movements = [];
    readonly Dictionary<(int Drawing, int Size, bool Mirrored), Costume> costumes = [];

    // skins often differ in colours that the drawing does not have
    readonly Dictionary<string, int> skins = [];
    readonly List<string> drawings = [];
    readonly Vector2 foot;

    Look(AssetFile file, Authored look, Rig rig, bool isDrawn = true)
    {
        Name = file.Key[(file.Key.LastIndexOf('/') + 1)..];
        Rig = rig;
        Scale = Rig.Scale * Rig.Number(look["scale"], 1);

        foreach (var (name, own) in Rig.Members(look["animations"]))
            movements[name] =
                Rig.Movements.GetValueOrDefault(own.Text ?? "") ?? throw own.Fault($"the rig has no \"{own.Text}\"");
        var points = Rig.Points.ToDictionary();
        foreach (var (name, spot) in Rig.Members(look["points"]))
            points[name] = Rig.ReadSpot(spot);
        Points = points;

        HasContour = look["contour"]?.Text != "false";
        var drawing = look["art"]?.Text ?? $"art/units/{Name}";
        foot = look["foot"] is { } place ? Rig.ReadPoint(place) : Rig.Foot;
        // without its drawing it still moves and strikes as it should
        var art = !isDrawn
            ? Board()
            : Check.OrStandIn(
                () => Assets.Load<Art>(drawing) ?? throw look.Fault($"there is no drawing \"{drawing}\""),
                Board
            );
        Frame = new(-foot.X * Scale, (foot.Y - art.Size.Y) * Scale, art.Size.X * Scale, art.Size.Y * Scale);
        foreach (var (name, colours) in Rig.Members(look["skins"]))
        {
            var own = art.In(Rig.Members(colours).Select(c => (c.Key, c.Value.Text ?? "")));
            if (!drawings.Contains(own))
                drawings.Add(own);
            skins[name] = drawings.IndexOf(own);
        }
        PartNames = art.Parts;
        if (drawings.Count == 0)
            drawings.Add(art.In([]));

        Art Board() =>
            Art.StandIn(Rig.Drawn is [.., var front] ? Rig.Bones[front].Name : "", foot * new Vector2(2, 1.2f));
    }

    public string Name { get; }
    public Rig Rig { get; }
    public IReadOnlyCollection<string> Animations => movements.Keys;
    public IEnumerable<string> PointNames => Points.Keys;

    /// <summary>Where looks lie, each named after what it shows.</summary>
    public const string Folder = "views/looks/";

    internal float Scale { get; }

    /// <summary>What lies on the ground has none, or it seems to stand.</summary>
    internal bool HasContour { get; }

    /// <summary>The place of the whole drawing, measured from between the feet.</summary>
    public Rect Frame { get; }

    internal IReadOnlyDictionary<string, Rig.Spot> Points { get; }

    /// <summary>The names of what was drawn.</summary>
    public IReadOnlyList<string> PartNames { get; }

    public static Look Read(AssetFile file)
    {
        var look = Heirs.Read(file);
        var rig = look["rig"] ?? throw look.Fault("\"rig\" is missing");
        return new(
            file,
            look,
            Assets.Load<Rig>($"skeletons/{rig.Text}") ?? throw rig.Fault($"there is no rig \"{rig.Text}\"")
        );
    }

    /// <summary>A board without any animation, in place of a look that cannot be read.</summary>
    internal static Look StandIn(AssetFile file) => new(file, new(file.Name, 0), Rig.StandIn(), isDrawn: false);

    /// <summary>The names of the moments in an animation.</summary>
    public IEnumerable<string> Events(string animation) => Find(animation)?.Events.Select(e => e.Name) ?? [];

    /// <summary>Seconds from the beginning of an animation to the moment with this text in its name; 0 for none.</summary>
    public float TimeOf(string animation, string moment) =>
        Find(animation)?.Events.FirstOrDefault(e => e.Name.Contains(moment, StringComparison.Ordinal)).At ?? 0;

    /// <summary>Prepares the look of a file, if it is one.</summary>
    internal static async Task Prepare(AssetFile file)
    {
        if (!file.Key.StartsWith(Folder, StringComparison.Ordinal) || Assets.Load<Look>(file.Key) is not { } look)
            return;
        await look.Prepare();
        // it stays for whoever loaded it before, and is quickly there again for others
        Assets.Release(file.Key);
    }

    /// <summary>Bakes what a battle may show of it: every skin, facing either way.</summary>
    public Task Prepare() =>
        Task.WhenAll(
            from drawing in skins.Values.DefaultIfEmpty().Distinct()
            from mirrored in new[] { false, true }
            select Costume((drawing, Size(Finish.Usual * Scale), mirrored)).Prepare()
        );

    /// <summary>Bakes one skin for where a unit of the drawing is so many virtual pixels, and lays it on its page.</summary>
    public async Task Prepare(string? skin, float scale, bool mirrored, Book book = Book.World)
    {
        var costume = Costume((skin == null ? 0 : skins.GetValueOrDefault(skin), Size(scale * Scale), mirrored));
        await costume.Prepare();
        // it may have been given back meanwhile
        if (!costumes.ContainsValue(costume))
            return;
        costume.Settle(false);
        foreach (var part in costume.Parts)
            part.Sprite.Lay(0, book);
    }

    public void Dispose()
    {
        foreach (var costume in costumes.Values)
            costume.Dispose();
        costumes.Clear();
    }

    /// <summary>The drawing in the colours of a skin.</summary>
    internal string Drawing(string? skin) => drawings[skin == null ? 0 : skins.GetValueOrDefault(skin)];

    public Movement? Find(string animation) => movements.GetValueOrDefault(animation);

    /// <summary>
    /// What to draw where a unit of the drawing is so many virtual pixels: all outlines, then all fills. Until that is
    /// baked another size serves, or nothing, unless the caller waits.
    /// </summary>
    internal Costume.Part[] Parts(string? skin, float scale, bool mirrored, bool wait)
    {
        var drawing = skin == null ? 0 : skins.GetValueOrDefault(skin);
        var costume = Costume((drawing, Size(scale), mirrored));
        costume.Settle(wait);
        if (costume.Parts.Length > 0)
            return costume.Parts;
        foreach (var (kind, other) in costumes)
            if (kind.Drawing == drawing && kind.Mirrored == mirrored && other.Parts.Length > 0)
                return other.Parts;
        return [];
    }

    static int Size(float scale) => Math.Max(0, Finish.Size(scale));

    Costume Costume((int Drawing, int Size, bool Mirrored) kind)
    {
        if (!costumes.TryGetValue(kind, out var costume))
            costumes[kind] = costume = new(Rig, foot, drawings[kind.Drawing], kind.Size, kind.Mirrored);
        return costume;
    }
}
