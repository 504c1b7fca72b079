namespace Vendral.GameCore.Core;

/// <summary>Something of the game that members of a clan can ask each other for. A view of the game shows it.</summary>
public sealed record GameResource(int Type, long Id, string NameKey);

/// <summary>What a resource is needed for.</summary>
public sealed record ResourceDependInfo(string? Text, IReadOnlyList<Sprite>? Sprites)
{
    public bool HasText => !string.IsNullOrEmpty(Text);
    public bool HasSprites => Sprites is { Count: > 0 };
}

/// <summary>A lasting advantage that a clan buys.</summary>
/// <param name="IconPrefab">The template of its picture.</param>
public sealed record PerkData(
    long Id,
    IClanPerkLevelDataProvider LevelDataProvider,
    IClanPerkDescriptionProvider DescriptionProvider,
    string IconPrefab,
    string BlockedIconText
);

public interface IClanPerkDescriptionProvider
{
    string Description { get; }
}

public interface IClanPerkLevelDataProvider
{
    double GetLevelUpPrice(int targetLevel);
    string GetLevelBonus(int level);
    long GetTotalPointsToLevel(int targetLevel);
}
