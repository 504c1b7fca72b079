/*
 * Adds shorthands to the vibration, drop, arena and reward features, each resting on one member of
 * its receiver. GenerateRewardsFromJson parses its text before the feature is called, so malformed
 * JSON throws from the parser and no rewards are generated.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Rewards;
using Vendral.GameCore.Features.Vibration;

namespace Vendral.Toolkit.Features;

public static class FeatureExtensions
{
    extension(VibrationFeature vibration)
    {
        public void MediumVibrate() => vibration.SimpleVibrate(30);

        public void HighVibrate() => vibration.SimpleVibrate(35);

        /// <summary>Three short ones.</summary>
        public void FewVibrates() => vibration.Vibrate([0, 40, 60, 40, 60, 40], -1);
    }

    /// <summary>
    /// Null as long as the feature has no System, so callers must check before they attach
    /// anything.
    /// </summary>
    extension(DropItemSystemFeature drops)
    {
        /// <summary>The layer in which the icons fly.</summary>
        public Node? DropItemSystemRoot => drops.System?.Node;
    }

    extension(PVPArenaOfflineState state)
    {
        // 0 when no battles are stored.
        public int OfflineResultScore => state.Battles.Sum(battle => battle.Score);
    }

    public static RewardSet GenerateRewardsFromJson(
        this RewardsFeature rewards,
        string rawValue,
        RewardContext context
    ) => rewards.GenerateRewardsFromJson(JsonNode.Parse(rawValue), context);
}
