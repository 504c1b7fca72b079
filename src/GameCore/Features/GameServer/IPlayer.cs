using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>What the game server knows of anyone. A text that he lacks is empty.</summary>
public interface IPlayer
{
    string Id { get; }
    string Nick { get; }
    string Country { get; }

    /// <summary>The picture as JSON text.</summary>
    string Icon { get; }
    double Score { get; }
    long League { get; }
    int LeaguePlace { get; }

    /// <summary>In unix seconds.</summary>
    long RegisterDate { get; }
    double WeeklyScore { get; }
    bool HasSubscription { get; }
    string SubscriptionId { get; }
    long Spheres { get; }
    long WeeklySpheres { get; }
    string ClanJoinToken { get; }
    ActiveBadge? ActiveBadge { get; }
    IEnumerable<PlayerBadge> UnlockedBadges { get; }
}

/// <summary>A player as one answer of the server told of him.</summary>
public class ServerPlayer : IPlayer
{
    public string Id { get; set; } = "";
    public string Nick { get; set; } = "";
    public string Country { get; set; } = "";
    public string Icon { get; set; } = "";
    public double Score { get; set; }
    public long League { get; set; }
    public int LeaguePlace { get; set; }
    public long RegisterDate { get; set; }
    public double WeeklyScore { get; set; }
    public bool HasSubscription => SubscriptionId.Length > 0;
    public string SubscriptionId { get; set; } = "";
    public long Spheres { get; set; }
    public long WeeklySpheres { get; set; }
    public string ClanJoinToken { get; set; } = "";
    public ActiveBadge? ActiveBadge { get; set; }
    public IEnumerable<PlayerBadge> UnlockedBadges { get; set; } = [];

    /// <summary>What the server itself keeps of him. Whatever the object lacks stays as it is.</summary>
    public ServerPlayer Read(JsonNode? data)
    {
        Id = data.Text("player_id", Id);
        Nick = PlayerValidationHelper.Plain(data.Text("nick", Nick));
        Country = data.Text("country", Country);
        Icon = data.Text("icon", Icon);
        League = data.Long("league", League);
        RegisterDate = data.Long("time", RegisterDate);
        Score = data.Double("score", Score);
        Spheres = (long)data.Double("score", Spheres);
        return this;
    }
}
