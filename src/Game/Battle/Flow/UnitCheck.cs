using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Flow;

/// <summary>Finds what would keep a unit from fighting, or a battle from its end.</summary>
static class UnitCheck
{
    /// <summary>For authors: all units of the content.</summary>
    public static void Run(Action<Fault> report)
    {
        var data = new DataSet("config", "blueprints");
        if (data.Get<BlueprintsConfig>() is not { } blueprints || data.Get<UnitsViewConfig>() is not { } looks)
            return;
        var units = blueprints.InGameUnits.Concat(blueprints.DefaultUnits).ToList();
        foreach (var unit in units.Union(units.SelectMany(u => u.GetSummons())))
            if (FindFault(unit, null, look => new(look, looks, Scenes.Limbo)) is { } text)
                foreach (var fault in data.Fault(unit, text).Faults)
                    report(fault);
        foreach (var look in FindUntoldEnemies(data))
            report(new("config/units_factors.json", 0, $"nothing tells the race and grades of the enemy {look}"));
    }

    /// <summary>The almanac could not show them.</summary>
    static IEnumerable<string> FindUntoldEnemies(DataSet data)
    {
        var acts = (MapsDataConfig)BalanceFile.All.First(file => file.Model == typeof(MapsDataConfig)).Load();
        var told = data.Get<UnitsFactorsConfig>()?.FactorUnits.Select(unit => unit.ViewId) ?? [];
        return acts.Locations.SelectMany(act => act.Skins).Select(skin => skin.ViewId).Distinct().Except(told);
    }

    /// <summary>What is wrong first, or null.</summary>
    /// <param name="look">Worn in place of the unit's own.</param>
    public static string? FindFault(
        UnitBlueprintData unit,
        SkeletonViewData? look,
        Func<SkeletonViewData, SkeletonViewInfo> getInfo
    )
    {
        look ??= unit.GetComponent<SkeletonAssetComponent>()?.Data;
        if (look == null)
            return $"{unit.Id} has no look";
        if (unit.GetComponent<HealthComponent>() == null)
            return $"{unit.Id} has no health";
        if (unit.Skills is not [not null, ..])
            return $"{unit.Id} has no base skill";
        var info = getInfo(look);
        foreach (var (animation, key) in unit.Skills.SelectMany(Moments))
            if (
                info.GetAnimationName(animation) is not { } name
                || info.Skeleton?.Events(name).Any(e => e.Contains(key, StringComparison.Ordinal)) == false
            )
                return $"{unit.Id} waits for \"{key}\", which does not come in the {animation} of {look.Id}";
        return null;
    }

    /// <summary>What a skill waits for. It would wait for ever.</summary>
    static IEnumerable<(AnimationType Animation, string Key)> Moments(SkillBlueprintData? skill) =>
        from action in skill?.ActionsOnExecute.Components.OfType<PlayAnimationAction>() ?? []
        from wait in action.AnimationEvents
        from key in wait.StartEndMode ? [$"{wait.EventKey}-start", $"{wait.EventKey}-end"] : new[] { wait.EventKey }
        from i in Enumerable.Range(0, wait.Count)
        select (action.AniType, wait.Count == 1 ? key : $"{key}-{i}");
}
