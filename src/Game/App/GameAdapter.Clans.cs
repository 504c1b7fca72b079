using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The player's clan, its rewards, and what its members give each other.
public sealed partial class GameAdapter
{
    public string ClanJoinToken => Player.ClanJoinToken;
    public IBadgeConfigurationRepository? ClanBadgesConfig => null;
    public double CoinsPerSecond => throw Missing();

    public void UpdateClanJoinToken(string token) => Player.ClanJoinToken = token;

    public JsonObject GenerateAdditionalDataForCreateClan() => new() { ["player[score]"] = Score };

    public JsonObject GenerateAdditionalScoreData() => [];

    public void GiveClanBattleReward(int battlePosition) => throw Missing();

    public void GiveClanTopReward(int topPosition) => throw Missing();

    public IReadOnlyList<GameResource> CreateResourceList() => throw Missing();

    public bool IsAvailableResource(int resourceType, long resourceId) => throw Missing();

    public double GetCurrentAmountOfResources(GameResource resource) => throw Missing();

    public double GetRequestingAmountOfResources(GameResource resource) => throw Missing();

    public bool CanSpendResource(int resourceType, long resourceId, double amount) => throw Missing();

    public bool SpendResource(int resourceType, long resourceId, double amount) => throw Missing();

    public bool AddResource(int resourceType, long resourceId, double value) => throw Missing();

    public void GetInGameResourceDependInfo(
        int resType,
        long resId,
        int maxRequired,
        Block<ResourceDependInfo> onSuccess
    ) => throw Missing();
}
