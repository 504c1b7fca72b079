using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The player's clan and its rewards.
public sealed partial class GameAdapter
{
    public string ClanJoinToken => Player.ClanJoinToken;
    public IBadgeConfigurationRepository? ClanBadgesConfig => null;

    public void UpdateClanJoinToken(string token) => Player.ClanJoinToken = token;

    public JsonObject GenerateAdditionalDataForCreateClan() => new() { ["player[score]"] = Score };

    public JsonObject GenerateAdditionalScoreData() => [];

    public void GiveClanBattleReward(int battlePosition) => throw Missing();

    public void GiveClanTopReward(int topPosition) => throw Missing();
}
