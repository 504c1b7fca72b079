using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features;

/// <summary>A reward in the parameters of a pass or an event. What it is, only the game knows.</summary>
public class RewardConfig
{
    public int Type { get; init; }

    /// <summary>The reward as the game writes it; the framework only hands it on.</summary>
    public JsonNode AdditionalInfo { get; init; } = new JsonObject();
}

/// <summary>A reward, and another for a player to whom it would give nothing.</summary>
public abstract class RewardChoice<T>
    where T : RewardConfig
{
    public T? MainReward { get; init; }
    public T? AlternativeReward { get; init; }

    public T? Choose(bool isMain) => isMain ? MainReward : AlternativeReward;
}
