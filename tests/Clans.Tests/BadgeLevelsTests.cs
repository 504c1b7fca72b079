/*
 * Checks that a badge keeps its good levels when others in the same JSON are unusable.
 */
using System.Text.Json.Nodes;
using Vendral.Clans.Badges;

namespace Vendral.Clans.Tests;

public sealed class BadgeLevelsTests
{
    [Fact]
    public void A_slip_in_the_numbers_of_a_badge_costs_only_its_level()
    {
        using var stage = new Stage();
        var badge = new CoreBadge(new BadgeConfigData { Id = "winner" });

        badge.FromJson(
            JsonNode.Parse(
                """{"first": {"upgrade_value": 1}, "0": {"upgrade_value": 2}, "9": {}, "-1": {}, "1": {"upgrade_value": 4}}"""
            )!
        );

        // Levels 0 and 1 survive; level 2 is not in the JSON and answers infinity, which no
        // progress can reach.
        Assert.Equal([2, 4, double.PositiveInfinity], Enumerable.Range(0, 3).Select(badge.GetUpgradeValue));
        // One for each of "first", "9" and "-1".
        Assert.Equal(3, stage.Errors.Count());
    }
}
