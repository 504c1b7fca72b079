using System.Text.Json.Serialization;

namespace Vendral.Game.Data;

/// <summary>The leagues of the arena.</summary>
public sealed class ArenaConfig
{
    [JsonPropertyName("leagues")]
    public List<ArenaLeagueData> LeaguesData { get; set; } = [];

    /// <summary>The league of this number, or the last one.</summary>
    public ArenaLeagueData GetLeague(int league) => LeaguesData.Find(l => l.League == league) ?? LeaguesData[^1];

    /// <summary>The first one that ends beyond these points, or the last one.</summary>
    public ArenaLeagueData GetLeagueOf(int points) => LeaguesData.Find(l => l.Points > points) ?? LeaguesData[^1];
}

public sealed class ArenaLeagueData
{
    public int League { get; set; }

    /// <summary>Where the league ends.</summary>
    public int Points { get; set; }
    public int WinPoints { get; set; }

    /// <summary>Taken for a defeat.</summary>
    public int LosePoints { get; set; }
}
