namespace Vendral.Game.Battle.Views;

/// <summary>What shows the entity's animations. A castle has one of its own beside that of the person on it.</summary>
public readonly record struct AnimationSystemEntity(UnitViewController View);

/// <summary>Where the named places of the entity's figure are, as it stands now.</summary>
public readonly record struct SkeletonPointsData(UnitViewController View)
{
    /// <param name="key">One of <see cref="PointKeys"/>; for others, the middle of the figure.</param>
    public Vector2 GetPosition(string key) => View.GetPoint(key);
}

public static class PointKeys
{
    public const string Head = "head";
    public const string Arm = "arm";
    public const string Body = "body";
}
