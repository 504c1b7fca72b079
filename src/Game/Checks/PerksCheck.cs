using Vendral.Game.Meta.Bonuses;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Upgrades;

namespace Vendral.Game.Checks;

/// <summary>Finds labs and global bonuses with which the game would not start, and labs that would raise nothing.</summary>
static class PerksCheck
{
    public static IEnumerable<Fault> Find(DataSet data)
    {
        var faults = new List<Fault>();
        if (data.Get<LabPropertiesConfig>() is { } labs)
        {
            Try(() => _ = new MainLabInfo(labs, save: null));
            foreach (var view in labs.LabProperties)
                Try(() => CheckRewards(new(new(view), labs.Id, save: null)));
        }
        foreach (var view in data.Get<BonusPropertiesConfig>()?.BonusProperties ?? [])
            Try(() => _ = new GBonusInfo(new(view), save: null));
        return faults;

        void CheckRewards(LabInfo lab)
        {
            var known = data.Get<UnitPropertiesConfig>()?.UnitProperties ?? [];
            foreach (var key in lab.RaisedProperties.Where(key => !known.Any(view => key == view.Id)))
                faults.Add(new("config", 0, $"{lab.Id}: there is no property {key}"));
        }

        void Try(Action build)
        {
            try
            {
                build();
            }
            catch (InvalidOperationException e)
            {
                faults.Add(new("config", 0, e.Message));
            }
        }
    }
}
