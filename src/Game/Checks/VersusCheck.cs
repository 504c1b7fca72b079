using Vendral.Clans.Versus;
using Vendral.Game.Clans;

namespace Vendral.Game.Checks;

/// <summary>Finds points and rewards of the versus event that have no look, without which its map or its chest stays shut.</summary>
static class VersusCheck
{
    public static IEnumerable<Fault> Find(DataSet data)
    {
        if (data.Get<VersusConfig>() is not { } versus || data.Get<VersusEventViewConfig>() is not { } looks)
            return [];
        var points = versus.Points.Select(point => point.Type).Distinct();
        var rewards = versus.Chests.SelectMany(chest => chest.Rewards).Select(reward => reward.Type).Distinct();
        return points
            .Where(type => !looks.PointObjectsConfig.ContainsKey(type) || !looks.SubMenuConfig.ContainsKey(type))
            .Concat(rewards.Where(type => !looks.AwardsConfig.ContainsKey(type)))
            .Select(type => new Fault("config/versus.json", 0, $"clan_versus.json has no look for \"{type}\""));
    }
}
