using Vendral.Clans.Badges;

namespace Vendral.Game.Checks;

/// <summary>Finds badges of the player whose id stands in both of their files, with which the game would not start.</summary>
static class BadgesCheck
{
    public static IEnumerable<Fault> Find(DataSet data) =>
        new[] { "arena", "players" }
            .SelectMany(file => data.Get<CoreBadgesConfig>($"badges/{file}")?.BadgeConfigurations ?? [])
            .CountBy(badge => badge.Id)
            .Where(count => count.Value > 1)
            .Select(count => new Fault(
                "config/badges/players.json",
                0,
                $"the badge {count.Key} is in arena.json, too"
            ));
}
