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
                Report(unit, text);
        foreach (var unit in units)
            if (unit is { MainClass: ClassType.Skill or ClassType.Bomb, Aim: SpellAim.None })
                Report(unit, $"{unit.Title} does not say where it acts: \"aim\" is lane, spot or field");
        foreach (var unit in units)
        foreach (var text in unit.Skills.SelectMany(skill => FindFailures(skill, blueprints)))
            Report(unit, text);
        foreach (var unit in units)
        foreach (var slot in unit.Components.OfType<ISkeletonPreload>())
            if (looks.GetSkeleton(slot.IdSkeleton) == null)
                Report(unit, $"nobody would be seen on {unit.Title}: there is no look \"{slot.IdSkeleton}\"");
        var levels = BalanceFile.Load<UpgradeHeroesConfig>().HeroesUpgradeData;
        foreach (var unit in units)
        foreach (var stat in FindIdleStats(unit, levels.Find(row => row.Id == unit.Id)?.GetStats(1) ?? []))
            Report(unit, $"the {stat} of {unit.Title} is that of upgrade_heroes_config.json; here it changes nothing");
        foreach (var fault in FindLevelsOfNobody(blueprints))
            report(fault);
        foreach (var look in FindUntoldEnemies(data))
            report(new("config/units_factors.json", 0, $"nothing tells the race and grades of the enemy {look}"));

        void Report(UnitBlueprintData unit, string text)
        {
            foreach (var fault in data.Fault(unit, text).Faults)
                report(fault);
        }
    }

    /// <summary>What would fail in a battle, which then goes on without the skill.</summary>
    static IEnumerable<string> FindFailures(SkillBlueprintData? skill, BlueprintsConfig blueprints)
    {
        var actions = skill?.ActionsOnExecute.Components.SelectMany(a => a.All).ToList() ?? [];
        // an override may name the unit in place of the action
        foreach (var id in actions.OfType<MetamorphosisAction>().Select(a => a.MetomorphosisIdInto))
            if (id.Length > 0 && blueprints.GetUnitBlueprintDataById(CardKeys.Parse(id)) == null)
                yield return $"there is no unit \"{id}\" to turn others into";
        if (
            actions.OfType<SelectTakenDamageTargetsAction>().Any()
            && skill?.ActivationTriggers.Components.OfType<TakenDamageTriggerComponent>().Any() == false
        )
            yield return "SelectTakenDamageTargets needs the trigger TakenDamage";
    }

    /// <summary>What the blueprint says although the card's levels say it, too, and are right.</summary>
    static IEnumerable<string> FindIdleStats(UnitBlueprintData unit, Dictionary<UnitPropertyKey, float> levels)
    {
        if (unit.GetComponent<HealthComponent>()?.Value > 0 && levels.ContainsKey(UnitPropertyKeys.health))
            yield return "health";
        if (unit.GetComponent<PowerComponent>()?.Value > 0 && levels.ContainsKey(UnitPropertyKeys.damage))
            yield return "power";
    }

    /// <summary>All other files of the balance name only cards that have levels.</summary>
    static IEnumerable<Fault> FindLevelsOfNobody(BlueprintsConfig blueprints) =>
        from file in BalanceFile.All
        from id in file.Load() switch
        {
            UpgradeHeroesConfig heroes => heroes.HeroesUpgradeData.Select(row => row.Id),
            UpgradeMetaBuildingsConfig posts => posts.UpgradeData.Select(row => row.Id),
            UpgradeBuildingsConfig towers => towers.Buildings.Select(row => row.Id),
            _ => [],
        }
        where blueprints.GetUnitBlueprintDataById(id) == null
        select BalanceFile.FaultAt(file.Name, file.Text, id, $"there is no unit \"{id}\"");

    /// <summary>The almanac could not show them.</summary>
    static IEnumerable<string> FindUntoldEnemies(DataSet data)
    {
        var acts = BalanceFile.Load<MapsDataConfig>();
        var told = data.Get<UnitsFactorsConfig>()?.FactorUnits.Select(unit => unit.ViewId) ?? [];
        return acts.Locations.SelectMany(act => act.Skins).Select(skin => CardKeys.NameOf(skin.ViewId)).Except(told);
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
