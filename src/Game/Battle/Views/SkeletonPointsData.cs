using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Where the named places of the entity's figure are, as it stands now.</summary>
public readonly record struct SkeletonPointsData(ISkeletonPointsData PointsData)
{
    /// <inheritdoc cref="ISkeletonPointsData.GetPosition"/>
    public Vector2 GetPosition(string key) => PointsData.GetPosition(key);
}

public static class PointKeys
{
    public const string Head = "head";
    public const string Arm = "arm";
    public const string Body = "body";
}

/// <summary>How the points of a look are found.</summary>
public enum SkeletonPointsType
{
    /// <summary>By the names of its parts, for a drawing in which nobody has marked any.</summary>
    NotOptimized = 0,

    /// <summary>They are marked in its rig.</summary>
    SkeletonPoints = 1,
}

public interface ISkeletonPointsData
{
    /// <summary>In the world.</summary>
    /// <param name="key">One of <see cref="PointKeys"/>; for others, the place of the figure itself.</param>
    Vector2 GetPosition(string key);
}

/// <summary>Finds the points that a rig has marked.</summary>
/// <param name="middle">Stands in for those that it lacks.</param>
public sealed class SkeletonPointsDataSlot(SkeletonView view, Node middle) : ISkeletonPointsData
{
    readonly Dictionary<string, SkeletonPoint?> points = new[]
    {
        PointKeys.Arm,
        PointKeys.Head,
        PointKeys.Body,
    }.ToDictionary(key => key, key => SkeletonUtils.GetPoint(view, ConvertKey(key)));

    public Vector2 GetPosition(string key) => points.GetValueOrDefault(key)?.WorldVector2 ?? middle.World;

    static string ConvertKey(string key) =>
        key switch
        {
            PointKeys.Arm => "shot-slot",
            PointKeys.Head => "head-slot",
            PointKeys.Body => "hit-slot",
            _ => "",
        };
}

/// <summary>Takes the joint of the hindmost part that has the key in its name, in whatever case.</summary>
public sealed class SkeletonPointsDataRegex(SkeletonView view) : ISkeletonPointsData
{
    readonly Dictionary<string, string?> parts = new[] { PointKeys.Arm, PointKeys.Head, PointKeys.Body }.ToDictionary(
        key => key,
        key => view.Skeleton.Look?.PartNames.FirstOrDefault(p => p.Contains(key, StringComparison.OrdinalIgnoreCase))
    );

    public Vector2 GetPosition(string key) =>
        parts.GetValueOrDefault(key) is { } part && view.Skeleton.Bone(part) is { } place
            ? Vector2.Transform(place, view.Node.ToWorld)
            : view.Node.World;
}
