namespace Vendral.Engine;

/// <summary>The layers of the world, back to front.</summary>
public static class WorldLayers
{
    public const string Default = "Default";
    public const string Obstacles = "Obstacles";
    public const string Agents = "Agents";
    public const string Fog = "Fog";

    /// <summary>Life bars and numbers: among the figures they would cut the batches of quads.</summary>
    public const string Above = "Above";

    static readonly string[] all = [Default, Obstacles, Agents, Fog, Above];

    /// <summary>An unknown layer counts as the default one.</summary>
    internal static int Index(string layer) => Math.Max(0, Array.IndexOf(all, layer));
}
