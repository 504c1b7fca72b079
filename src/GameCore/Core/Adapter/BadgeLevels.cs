using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>One level of a badge.</summary>
public interface IBadgeLevelConfiguration
{
    AddressableSprite? LargeIcon { get; }
    AddressableSprite? MediumIcon { get; }
    AddressableSprite? SmallIcon { get; }

    /// <summary>The text key of the unit in which progress counts.</summary>
    string ValueUnitKey { get; }

    /// <summary>The progress that gives the level.</summary>
    double UpgradeValue { get; }

    int Price { get; }

    /// <summary>Takes over the numbers that a document gives; the others stay.</summary>
    void ApplyJson(JsonNode? json);
}

/// <summary>A level as authors write it. Everyone gets the same one, so change a copy, made by "with".</summary>
public sealed record BadgeLevelData : IBadgeLevelConfiguration
{
    public AddressableSprite? LargeIcon { get; init; }
    public AddressableSprite? MediumIcon { get; init; }
    public AddressableSprite? SmallIcon { get; init; }
    public LocalizeKey ValueUnitKey { get; init; } = new();
    public double UpgradeValue { get; set; }
    public int Price { get; set; }

    string IBadgeLevelConfiguration.ValueUnitKey => ValueUnitKey;

    public void ApplyJson(JsonNode? json) =>
        (UpgradeValue, Price) = (json.Double("upgrade_value", UpgradeValue), json.Int("price", Price));
}

/// <summary>A copy of a level that never changes, with other numbers where they are given.</summary>
public sealed class BadgeLevelConfiguration(
    IBadgeLevelConfiguration other,
    double? upgradeValue = null,
    int? price = null
) : IBadgeLevelConfiguration
{
    public AddressableSprite? LargeIcon { get; } = other.LargeIcon;
    public AddressableSprite? MediumIcon { get; } = other.MediumIcon;
    public AddressableSprite? SmallIcon { get; } = other.SmallIcon;
    public string ValueUnitKey { get; } = other.ValueUnitKey;
    public double UpgradeValue { get; } = upgradeValue ?? other.UpgradeValue;
    public int Price { get; } = price ?? other.Price;

    public void ApplyJson(JsonNode? json) => throw new NotSupportedException("This copy of a level never changes.");
}
