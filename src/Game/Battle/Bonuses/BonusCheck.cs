namespace Vendral.Game.Battle.Bonuses;

/// <summary>Finds bonuses that would fail when they are offered or picked.</summary>
static class BonusCheck
{
    public static IEnumerable<Fault> Find(DataSet data) =>
        from bonus in data.All<RewardBonus>()
        from value in bonus.Needs
        where bonus.GetRewardData(value) == null
        select new Fault("config", 0, $"{bonus.Id}: there is no value {value}");
}
