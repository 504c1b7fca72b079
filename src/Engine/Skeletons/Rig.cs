using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Engine;

/// <summary>
/// The joints, points and movements that many looks share. Files count like drawings do, with y down and degrees
/// clockwise; here everything is measured from between the feet, y up and degrees against the clock.
/// </summary>
public sealed class Rig
{
    internal readonly record struct Bone(string Name, int Parent, Vector2 Pivot, float Size, Pose Rest);

    internal readonly record struct Spot(int Bone, Vector2 Place);

    readonly string file;

    Rig(string file, JsonNode json)
    {
        this.file = file;
        Foot = Point(json.Get("foot"), "foot");
        Scale = json.Float("scale", 1);
        Shadow = json.Float("shadow");
        var pace = json.Float("pace", 1);
        var rest = json.Get("rest") as JsonObject ?? [];
        foreach (var (name, bone) in Members(json, "bones"))
            Bones.Add(
                new(
                    name,
                    bone.Has("in") ? Find(bone.Text("in")) : -1,
                    Place(bone.Get("at"), name),
                    bone.Float("size", 1),
                    ReadPose(rest[name], name)
                )
            );
        Drawn = [.. json.Text("draw").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Find)];
        Points = Members(json, "points").ToDictionary(p => p.Key, p => ReadSpot(p.Value, p.Key));
        Movements = Members(json, "animations").ToDictionary(a => a.Key, a => ReadMovement(a.Key, a.Value, pace));
    }

    /// <summary>Parents before their children.</summary>
    internal List<Bone> Bones { get; } = [];

    /// <summary>The bones that carry a part of the drawing, back to front.</summary>
    internal int[] Drawn { get; }

    internal IReadOnlyDictionary<string, Spot> Points { get; }
    internal IReadOnlyDictionary<string, Movement> Movements { get; }

    /// <summary>Between the feet, in the drawing.</summary>
    internal Vector2 Foot { get; }

    internal float Scale { get; }

    /// <summary>The width of the shadow on the ground.</summary>
    internal float Shadow { get; }

    public static Rig Read(AssetFile file) => new(file.Name, Inherited.Read(file));

    internal int Find(string bone)
    {
        var found = Bones.FindIndex(b => b.Name == bone);
        return found >= 0 ? found : throw Wrong($"no bone \"{bone}\"");
    }

    internal Spot ReadSpot(JsonNode? json, string name) => new(Find(json.Text("in")), Place(json.Get("at"), name));

    Movement ReadMovement(string name, JsonNode? json, float pace)
    {
        var length = json.Float("length");
        if (length <= 0)
            throw Wrong($"animation \"{name}\" has no length");
        var round = json.Bool("round");
        var poses = new List<(float At, Pose Pose)>?[Bones.Count];
        foreach (var key in json.Get("keys") as JsonArray ?? [])
        {
            var at = key.Float("at");
            foreach (var (bone, pose) in key as JsonObject ?? [])
                if (bone != "at")
                    (poses[Find(bone)] ??= []).Add((at, ReadPose(pose, $"{name} at {at}")));
        }
        var events = json.Get("events") as JsonObject ?? [];
        return new(
            name,
            length / pace,
            [.. events.Select(e => (events.Float(e.Key) / pace, e.Key)).OrderBy(e => e.Item1)],
            [.. poses.Select((p, bone) => p == null ? null : Flow(p, Bones[bone].Rest))]
        );

        // a bone that is not told otherwise begins and ends at rest, or goes round
        Curve Flow(List<(float At, Pose Pose)> keys, Pose rest)
        {
            if (keys[0].At > 0)
                keys.Insert(0, (0, rest));
            if (keys[^1].At < length)
                keys.Add((length, round ? keys[0].Pose : rest));
            for (var i = 1; i < keys.Count; i++)
                if (keys[i].At <= keys[i - 1].At || keys[i].At > length)
                    throw Wrong($"animation \"{name}\" has a key at {keys[i].At} out of order");
            return new([.. keys.Select(k => (k.At / pace, k.Pose))], round);
        }
    }

    /// <summary>An angle, or [angle, x, y, width, height] as far as they differ from the drawing.</summary>
    Pose ReadPose(JsonNode? json, string where)
    {
        if (json == null)
            return Pose.None;
        var n = Numbers(json, where, 5);
        return new(-n[0], At(1, 0), -At(2, 0), At(3, 1), At(4, 1));

        float At(int i, float or) => i < n.Length ? n[i] : or;
    }

    Vector2 Place(JsonNode? json, string where)
    {
        var at = Point(json, where) - Foot;
        return new(at.X, -at.Y);
    }

    Vector2 Point(JsonNode? json, string where) =>
        Numbers(json, where, 2) is [var x, var y] ? new(x, y) : throw Wrong($"{where}: expected [x, y]");

    float[] Numbers(JsonNode? json, string where, int most)
    {
        var numbers = (json as JsonArray ?? [json?.DeepClone()])
            .Select(n => float.TryParse(n.Scalar(), CultureInfo.InvariantCulture, out var v) ? v : float.NaN)
            .ToArray();
        return numbers.Length <= most && !numbers.Contains(float.NaN) ? numbers : throw Wrong($"{where}: expected up to {most} numbers");
    }

    static IEnumerable<KeyValuePair<string, JsonNode?>> Members(JsonNode? json, string name) =>
        json.Get(name) as JsonObject ?? [];

    ContentException Wrong(string text) => new(file, 0, text);
}
