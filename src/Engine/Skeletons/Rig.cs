/*
 * Turns an authored file into the skeleton data that looks, skeletons and baked costumes work
 * from. Read resolves the file through Heirs, and the constructor does the rest, throwing a fault
 * tied to the offending entry when something is missing or malformed. Names of bones become
 * indices into Bones, and these same indices serve Drawn, Spot and the Gestures of each Movement.
 * Its steps depend on each other: Foot comes before any place, since ReadPlace subtracts it, and
 * the bones come before whatever names one. Number, Members, ReadPoint and ReadSpot also serve
 * Look for its own file.
 */
namespace Vendral.Engine;

/// <summary>
/// The joints, points and movements that many looks share. Files count like drawings do, with y down and degrees
/// clockwise; here everything is measured from between the feet, y up and degrees against the clock.
/// </summary>
public sealed class Rig
{
    /// <summary>
    /// Parent is an index into Bones, or -1 for none. Size multiplies the width and height of
    /// whatever pose the bone has; Rest holds while no gesture moves it.
    /// </summary>
    internal readonly record struct Bone(string Name, int Parent, Vector2 Pivot, float Size, Pose Rest);

    internal readonly record struct Spot(int Bone, Vector2 Place);

    Rig(Authored file)
    {
        Foot = ReadPoint(file["foot"] ?? throw file.Fault("\"foot\" is missing"));
        Scale = Number(file["scale"], 1);
        Shadow = Number(file["shadow"], 0);
        // Find sees only the bones added so far, so a parent listed after its child is a fault.
        // Skeleton relies on this order when it builds a joint from its parent's.
        foreach (var (name, bone) in Members(file["bones"]))
            Bones.Add(
                new(
                    name,
                    bone["in"] is { } parent ? Find(parent) : -1,
                    ReadPlace(bone["at"] ?? throw bone.Fault("\"at\" is missing")),
                    Number(bone["size"], 1),
                    bone["rest"] is { } rest ? ReadPose(rest) : Pose.None
                )
            );
        Drawn = [.. (file["draw"]?.Items ?? []).Select(Find)];
        Points = Members(file["points"]).ToDictionary(p => p.Key, p => ReadSpot(p.Value));
        var pace = Number(file["pace"], 1);
        // Times are divided by the pace. A missing one counts as 1, so the entry exists whenever
        // this throws.
        if (pace <= 0)
            throw file["pace"]!.Fault("expected a pace above 0");
        Movements = Members(file["animations"]).ToDictionary(a => a.Key, a => ReadMovement(a.Key, a.Value, pace));
    }

    /// <summary>Parents before their children.</summary>
    internal List<Bone> Bones { get; } = [];

    /// <summary>The bones that carry a part of the drawing, back to front.</summary>
    internal int[] Drawn { get; }

    internal IReadOnlyDictionary<string, Spot> Points { get; }
    internal IReadOnlyDictionary<string, Movement> Movements { get; }

    /// <summary>The place between the feet, in the drawing.</summary>
    internal Vector2 Foot { get; }

    internal float Scale { get; }

    /// <summary>The width of the shadow on the ground.</summary>
    internal float Shadow { get; }

    public static Rig Read(AssetFile file) => new(Heirs.Read(file));

    /// <summary>
    /// Its only bone lies at the foot, so its pivot is (0, 0).
    /// </summary>
    internal static Rig StandIn() =>
        new(
            Authored.Parse(
                nameof(StandIn),
                """{ "foot": [80, 160], "bones": { "root": { "at": [80, 160] } }, "draw": ["root"] }"""u8.ToArray()
            )
        );

    internal Spot ReadSpot(Authored spot) =>
        new(
            Find(spot["in"] ?? throw spot.Fault("\"in\" is missing")),
            ReadPlace(spot["at"] ?? throw spot.Fault("\"at\" is missing"))
        );

    internal static float Number(Authored? value, float or) => value == null ? or : Numbers(value, 1)[0];

    internal static IEnumerable<KeyValuePair<string, Authored>> Members(Authored? value) => value?.Members ?? [];

    int Find(Authored bone)
    {
        var found = Bones.FindIndex(b => b.Name == bone.Text);
        return found >= 0 ? found : throw bone.Fault($"there is no bone \"{bone.Text}\"");
    }

    /// <summary>
    /// Keys are checked in the file's own time; only the results are divided by pace, so a length
    /// of 2 at pace 2 lasts 1 second.
    /// </summary>
    Movement ReadMovement(string name, Authored movement, float pace)
    {
        var length = Number(movement["length"], 0);
        if (length <= 0)
            throw movement.Fault("\"length\" is missing");
        var round = movement["round"]?.Text == "true";
        var gestures = new List<(float At, Pose Pose)>?[Bones.Count];
        foreach (var key in movement["keys"]?.Items ?? [])
        {
            var at = Number(key["at"], 0);
            foreach (var (bone, pose) in Members(key))
            {
                if (bone == "at")
                    continue;
                // The member's key is the bone's name, so it replaces the text that Find looks up.
                var poses = gestures[Find(pose with { Text = bone })] ??= [];
                // Times must rise strictly for each bone, because Gesture divides by the gap
                // between neighbours.
                if (at > length || poses.Count > 0 && poses[^1].At >= at)
                    throw key.Fault("the key is out of order");
                poses.Add((at, ReadPose(pose)));
            }
        }
        // Sorted, since Skeleton steps through the events with a single index.
        return new(
            length / pace,
            [.. Members(movement["events"]).Select(e => (At: Number(e.Value, 0) / pace, e.Key)).OrderBy(e => e.At)]
        )
        {
            // A bone without keys keeps null, which makes Skeleton use its rest pose.
            Gestures = [.. gestures.Select((poses, bone) => poses == null ? null : Flow(poses, Bones[bone].Rest))],
        };

        Gesture Flow(List<(float At, Pose Pose)> poses, Pose rest)
        {
            if (round)
            {
                // the nearest keys of the rounds before and after
                var (first, last) = (poses[0], poses[^1]);
                // With length 2 and keys at .5 and 1.5, the added ones lie at -.5 and 2.5.
                poses.Insert(0, (last.At - length, last.Pose));
                poses.Add((first.At + length, first.Pose));
            }
            else
            {
                // a bone that is not told otherwise begins and ends at rest
                if (poses[0].At > 0)
                    poses.Insert(0, (0, rest));
                if (poses[^1].At < length)
                    poses.Add((length, rest));
            }
            return new([.. poses.Select(p => (p.At / pace, p.Pose))], round);
        }
    }

    /// <summary>An angle, or [angle, x, y, width, height] as far as they differ from the drawing.</summary>
    static Pose ReadPose(Authored pose)
    {
        var n = Numbers(pose, 5);
        // Angle and y change sign, so [10, 5, 3] becomes angle -10, offset (5, -3) and size 1 by
        // 1.
        return new(-n[0], At(1, 0), -At(2, 0), At(3, 1), At(4, 1));

        float At(int i, float or) => i < n.Length ? n[i] : or;
    }

    Vector2 ReadPlace(Authored place)
    {
        // With the foot at [80, 160], [90, 100] becomes (10, 60).
        var at = ReadPoint(place) - Foot;
        return new(at.X, -at.Y);
    }

    internal static Vector2 ReadPoint(Authored point) =>
        Numbers(point, 2) is [var x, var y] ? new(x, y) : throw point.Fault("expected [x, y]");

    static float[] Numbers(Authored value, int most)
    {
        // A lone value counts as a list of one.
        var items = value.Items ?? [value];
        if (items.Count == 0 || items.Count > most)
            throw value.Fault($"expected 1 to {most} numbers");
        try
        {
            return [.. items.Select(i => Values.Read<float>(i.Text ?? ""))];
        }
        catch (FormatException e)
        {
            throw value.Fault(e.Message);
        }
    }
}
