using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Codes;

/// <summary>What the backend says that a code does. Only the adapters understand it.</summary>
public sealed record BonusCode(JsonObject Data)
{
    const string UseKey = "use_id";
    const string OnceKey = "once";

    /// <summary>The same for the same use of a code; notes of older versions have no id.</summary>
    public string Use => Data.Text(UseKey) is { Length: > 0 } id ? id : Data.ToJsonString();

    /// <summary>The name of a code that pays a player only once; empty for all others.</summary>
    public string Once => Data.Text(OnceKey);

    public static BonusCode Of(JsonObject data, string use, string once)
    {
        (data[UseKey], data[OnceKey]) = (use, once);
        return new(data);
    }
}

/// <summary>Carries out its part of a code.</summary>
public interface ICodesAdapter
{
    bool RequiresRestart(BonusCode code);

    /// <exception cref="FormatException">The code makes no sense, and nothing was changed.</exception>
    BonusData ApplyCode(BonusCode code);
}

/// <summary>What a code has granted.</summary>
public readonly record struct BonusData(long Currency, RewardDataContainer? DataContainer, bool HasOtherStuff)
{
    public BonusData(long currency, string key, JsonNode? node, bool hasOtherStuff)
        : this(currency, new(), hasOtherStuff)
    {
        if (key.Length > 0 && node != null)
            DataContainer?.Add(key, node);
    }

    public bool IsWorthShowing => Currency > 0 || HasOtherStuff;

    public static BonusData operator +(BonusData lhs, BonusData rhs)
    {
        var (currency, left, right) = (lhs.Currency + rhs.Currency, lhs.DataContainer, rhs.DataContainer);
        return new(
            currency,
            left != null && right != null ? left + right : left ?? right,
            currency == 0 && (lhs.HasOtherStuff || rhs.HasOtherStuff)
        );
    }

    public BonusAlertContent ToBonusAlertContent() => new(DataContainer ?? new(), HasOtherStuff);
}

/// <summary>Rewards by their key.</summary>
public sealed class RewardDataContainer
{
    readonly Dictionary<string, RewardAdditionalData> entries = [];

    /// <summary>Holds all values as texts.</summary>
    public static RewardDataContainer operator +(RewardDataContainer lhs, RewardDataContainer rhs)
    {
        var sum = new RewardDataContainer();
        foreach (var (key, data) in lhs.entries.Concat(rhs.entries))
        foreach (var node in data.GetDataList())
            sum.Add(key, node.Scalar() ?? "");
        return sum;
    }

    public void Add(string key, JsonNode node)
    {
        entries.TryAdd(key, new());
        entries[key].Add(node);
    }

    public RewardAdditionalData? GetAdditionalData(string key) => entries.GetValueOrDefault(key);
}

public sealed class RewardAdditionalData
{
    readonly List<JsonNode> nodes = [];

    public void Add(JsonNode node) => nodes.Add(node);

    public IReadOnlyList<JsonNode> GetDataList() => nodes;
}
