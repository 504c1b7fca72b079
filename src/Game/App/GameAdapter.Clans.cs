/*
 * Prizes for the clan's battle and for the personal top share one path: GivePrize picks an entry
 * from the list in the battle parameters, and the granter pays it. The join token lives in the
 * player's state.
 */
using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore.Core;

namespace Vendral.Game.App;

// The player's clan and its rewards.
public sealed partial class GameAdapter
{
    static ClanBattleParams BattleParams => ClanCore.Current.Params.Events.Battle;

    public string ClanJoinToken => Player.ClanJoinToken;
    public IBadgeConfigurationRepository? ClanBadgesConfig => null;

    public void UpdateClanJoinToken(string token) => Player.ClanJoinToken = token;

    public JsonObject GenerateAdditionalDataForCreateClan() => new() { ["player[score]"] = Score };

    public JsonObject GenerateAdditionalScoreData() => [];

    public void GiveClanBattleReward(int battlePosition) => GivePrize(BattleParams.ClanPrizes, battlePosition);

    public void GiveClanTopReward(int topPosition) => GivePrize(BattleParams.PersonalPrizes, topPosition);

    /// <summary>
    /// Places count from 1, so place 1 takes prizes[0]. Place 0, or one beyond the list, finds null
    /// and pays nothing.
    /// </summary>
    void GivePrize(IReadOnlyList<JsonArray> prizes, int place)
    {
        if (prizes.ElementAtOrDefault(place - 1) is { } prize)
            granter.Value.Grant(RewardCause.ClanEvent, prize);
    }
}
