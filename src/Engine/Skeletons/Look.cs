using System.Text.Json.Nodes;

namespace Vendral.Engine;

/// <summary>
/// How a figure appears: a rig dressed in a drawing, colours for each side, and which of the rig's animations serves
/// as its run, attack and so on.
/// </summary>
public sealed class Look : IDisposable
{
    readonly Dictionary<string, Movement> movements = [];
    readonly Dictionary<string, Dictionary<string, string>> skins = [];

    Look(AssetFile file)
    {
        Name = file.Key[(file.Key.LastIndexOf('/') + 1)..];
        var json = Inherited.Read(file);
        Rig = Assets.Load<Rig>(json.Text("rig")) ?? throw Wrong($"no rig \"{json.Text("rig")}\"");
        Scale = Rig.Scale * json.Float("scale", 1);
        foreach (var (name, rigs) in Members("animations"))
            movements[name] = Rig.Movements.GetValueOrDefault(rigs.Scalar()!) ?? throw Wrong($"the rig has no animation \"{rigs}\"");
        foreach (var (name, colours) in Members("skins"))
            skins[name] = (colours as JsonObject ?? []).ToDictionary(c => c.Key, c => c.Value.Scalar()!);

        var points = Rig.Points.ToDictionary();
        foreach (var (name, spot) in Members("points"))
            points[name] = Rig.ReadSpot(spot, name);
        Points = points;

        JsonObject Members(string name) => json.Get(name) as JsonObject ?? [];
        ContentException Wrong(string text) => new(file.Name, 0, text);
    }

    public string Name { get; }
    public Rig Rig { get; }
    public IReadOnlyCollection<string> Skins => skins.Keys;
    public IReadOnlyCollection<string> Animations => movements.Keys;
    internal float Scale { get; }
    internal IReadOnlyDictionary<string, Rig.Spot> Points { get; }

    public static Look Read(AssetFile file) => new(file);

    /// <summary>Seconds of an animation's one round; 0 for an unknown one.</summary>
    public float Length(string animation) => Find(animation)?.Length ?? 0;

    internal Movement? Find(string animation) => movements.GetValueOrDefault(animation);

    public void Dispose() { }
}
