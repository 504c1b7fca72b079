namespace Vendral.Engine;

/// <summary>
/// How a figure appears: a rig dressed in a drawing, its colours for each side, and which of the rig's animations
/// serves as its run, its attack and so on.
/// </summary>
public sealed class Look : IDisposable
{
    readonly Dictionary<string, Movement> movements = [];
    readonly Dictionary<string, string> skins = [];
    readonly Dictionary<(string Drawing, int Size, bool Mirrored), Costume> costumes = [];
    readonly Art art;

    Look(AssetFile file)
    {
        Name = file.Key[(file.Key.LastIndexOf('/') + 1)..];
        var look = Heirs.Read(file);
        var rig = look["rig"] ?? throw look.Fault("\"rig\" is missing");
        Rig = Assets.Load<Rig>($"skeletons/{rig.Text}") ?? throw rig.Fault($"there is no rig \"{rig.Text}\"");
        Scale = Rig.Scale * Rig.Number(look["scale"], 1);
        foreach (var (name, own) in Rig.Members(look["animations"]))
            movements[name] =
                Rig.Movements.GetValueOrDefault(own.Text ?? "") ?? throw own.Fault($"the rig has no \"{own.Text}\"");
        var points = Rig.Points.ToDictionary();
        foreach (var (name, spot) in Rig.Members(look["points"]))
            points[name] = Rig.ReadSpot(spot);
        Points = points;
        var drawing = look["art"]?.Text ?? $"art/units/{Name}";
        art = Assets.Load<Art>(drawing) ?? throw look.Fault($"there is no drawing \"{drawing}\"");
        foreach (var (name, colours) in Rig.Members(look["skins"]))
            skins[name] = art.In(Rig.Members(colours).Select(c => (c.Key, c.Value.Text ?? "")));
    }

    public string Name { get; }
    public Rig Rig { get; }
    public IReadOnlyCollection<string> Skins => skins.Keys;
    public IReadOnlyCollection<string> Animations => movements.Keys;

    internal float Scale { get; }
    internal IReadOnlyDictionary<string, Rig.Spot> Points { get; }

    public static Look Read(AssetFile file) => new(file);

    /// <summary>Seconds of one round of an animation; 0 for an unknown one.</summary>
    public float Length(string animation) => Find(animation)?.Length ?? 0;

    internal Movement? Find(string animation) => movements.GetValueOrDefault(animation);
}
