using System.Numerics;

namespace Vendral.Engine;

/// <summary>What a skeleton tells of a track.</summary>
public enum Notice
{
    End,

    /// <summary>At the end of each round.</summary>
    Complete,

    /// <summary>Another animation takes its place.</summary>
    Interrupt,
    Dispose,
    Start,

    /// <summary>The animation came to a named moment.</summary>
    Event,
}

/// <summary>One playing of an animation.</summary>
public sealed class Track
{
    /// <summary>The name by which the look knows it.</summary>
    public string Animation { get; private set; } = "";

    public bool Loop { get; private set; }

    /// <summary>Seconds into the present round.</summary>
    public float Time { get; internal set; }

    public float Length => Movement.Length;

    internal Movement Movement { get; private set; } = null!;
    internal int NextEvent { get; set; }
    internal bool IsDone { get; set; }

    /// <summary>Once it was told to be disposed, it serves for another animation.</summary>
    internal void Begin(string animation, Movement movement, bool loop) =>
        (Animation, Movement, Loop, Time, NextEvent, IsDone) = (animation, movement, loop, 0, 0, false);
}

/// <summary>
/// A jointed figure in motion. It needs no picture and no window, and moves only when it is told to. Places are those
/// of the drawing's units, measured from between the feet, y upwards.
/// </summary>
public sealed class Skeleton
{
    Matrix3x2[] joints = [];
    bool posed;
    Track? spare;

    /// <summary>How often the track was replaced; a handler may do that in the middle of an update.</summary>
    int changes;
    float flip = 1;

    public Look? Look { get; private set; }

    /// <summary>One of the look's skins; null and unknown ones show the first.</summary>
    public string? Skin { get; private set; }

    /// <summary>What plays, or has played and holds its last pose.</summary>
    public Track? Track { get; private set; }

    public float Speed { get; set; } = 1;
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>-1 looks to the left.</summary>
    public float Flip
    {
        get => flip;
        set => (flip, posed) = (value, posed && flip == value);
    }

    /// <summary>Handlers may play something else at once.</summary>
    public event Action<Notice, Track, string?>? Noticed;

    /// <summary>Shows another figure, standing still, or the same one in other colours.</summary>
    public void Set(Look? look, string? skin = null)
    {
        if (Look != look)
        {
            Clear();
            Look = look;
            joints = new Matrix3x2[look?.Rig.Bones.Count ?? 0];
            posed = false;
        }
        Skin = skin;
    }

    /// <summary>Begins an animation at once; null and no change when the look has none of this name.</summary>
    public Track? Play(string animation, bool loop)
    {
        if (Look?.Find(animation) is not { } movement)
            return null;
        var (old, track) = (Track, spare ?? new());
        track.Begin(animation, movement, loop);
        (Track, spare) = (track, null);
        changes++;
        posed = false;
        if (old != null)
        {
            Noticed?.Invoke(Notice.Interrupt, old, null);
            End(old);
        }
        Noticed?.Invoke(Notice.Start, track, null);
        return track;
    }

    /// <summary>Stops and goes back to the resting pose.</summary>
    public void Clear()
    {
        if (Track is not { } old)
            return;
        Track = null;
        changes++;
        posed = false;
        End(old);
    }

    /// <summary>Moves on and tells every event on the way, once and in order, however many rounds that takes.</summary>
    public void Update(float seconds)
    {
        if (Track is not { IsDone: false } track)
            return;
        posed = false;
        var (left, begun) = (seconds * Speed, changes);
        do
        {
            var to = Math.Min(track.Time + left, track.Length);
            left -= to - track.Time;
            track.Time = to;
            var events = track.Movement.Events;
            while (track.NextEvent < events.Count && events[track.NextEvent].At <= to)
            {
                var name = events[track.NextEvent++].Name;
                Noticed?.Invoke(Notice.Event, track, name);
                if (changes != begun)
                    return;
            }
            if (to < track.Length)
                return;
            if (track.Loop)
                (track.Time, track.NextEvent) = (0, 0);
            track.IsDone = !track.Loop;
            Noticed?.Invoke(Notice.Complete, track, null);
        } while (left > 0 && changes == begun && track.Loop);
    }

    /// <summary>Where a joint is now.</summary>
    public Vector2? Bone(string name)
    {
        if (Look is not { } look)
            return null;
        var bones = look.Rig.Bones;
        for (var i = 0; i < bones.Count; i++)
            if (bones[i].Name == name)
                return Vector2.Transform(bones[i].Pivot, Joint(i));
        return null;
    }

    /// <summary>Where a named point of the figure is now.</summary>
    public Vector2? Point(string slot) =>
        Look != null && Look.Points.TryGetValue(slot, out var spot)
            ? Vector2.Transform(spot.Place, Joint(spot.Bone))
            : null;

    /// <summary>The joint on which a named point hangs: where it is now, and how wide its bone is stretched.</summary>
    public (Vector2 Place, float Stretch)? Carrier(string slot)
    {
        if (Look == null || !Look.Points.TryGetValue(slot, out var spot))
            return null;
        var bone = Look.Rig.Bones[spot.Bone];
        var pose = Track?.Movement.Gestures[spot.Bone]?.At(Track.Time) ?? bone.Rest;
        return (Vector2.Transform(bone.Pivot, Joint(spot.Bone)), pose.Width * bone.Size);
    }

    /// <summary>Brings what is drawn at a bone to where it is now.</summary>
    internal Matrix3x2 Joint(int bone)
    {
        if (!posed)
            Settle();
        return joints[bone];
    }

    void Settle()
    {
        posed = true;
        var rig = Look!.Rig;
        var whole = Matrix3x2.CreateScale(Look.Scale * Flip, Look.Scale);
        for (var i = 0; i < joints.Length; i++)
        {
            var bone = rig.Bones[i];
            var pose = Track?.Movement.Gestures[i]?.At(Track.Time) ?? bone.Rest;
            joints[i] =
                Matrix3x2.CreateTranslation(-bone.Pivot)
                * Matrix3x2.CreateScale(pose.Width * bone.Size, pose.Height * bone.Size)
                * Matrix3x2.CreateRotation(pose.Angle * MathF.PI / 180)
                * Matrix3x2.CreateTranslation(bone.Pivot + new Vector2(pose.X, pose.Y))
                * (bone.Parent < 0 ? whole : joints[bone.Parent]);
        }
    }

    void End(Track track)
    {
        Noticed?.Invoke(Notice.End, track, null);
        Noticed?.Invoke(Notice.Dispose, track, null);
        spare = track;
    }
}
