using System.Text.Json.Nodes;

namespace Vendral.Clans.Perks;

/// <summary>What a clan can spend on its perks. A sphere is a win of one of its members.</summary>
public sealed class GetPerksAndSpheresAnswer(JsonNode? answer)
{
    /// <summary>Points that are not spent yet.</summary>
    public int AvailablePerksCount { get; } = answer.Int("available_perks");

    /// <summary>Towards the next point.</summary>
    public long SpheresCount { get; } = answer.Long("spheres_count");

    /// <summary>For one point.</summary>
    public long MaxSpheresCount { get; } = answer.Long("spheres_for_perk");
    public int MaxPerkLevel { get; } = answer.Int("max_level");
}
