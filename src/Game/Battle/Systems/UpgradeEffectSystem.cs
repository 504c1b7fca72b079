/*
 * Plays effects on castles, units or the people on buildings when an upgrade is announced. Both
 * kinds of request come in through the Entered events of their filters and pass OnUpgraded, which
 * lets them through only in battle. ShowCategory and ShowProperty then find the targets by the
 * upgrade's effect type and play the matching effect on each; a category may also change skins.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Systems;

/// <summary>Shows at once on whom an upgrade acts. It changes nothing: the values go another way.</summary>
sealed class UpgradeEffectSystem : ISystem
{
    [With(typeof(UpgradeCategoryEffect))]
    readonly Filter categories = null!;

    [With(typeof(UpgradePropertyEffect))]
    readonly Filter properties = null!;

    [With(typeof(MainPlayerCastleTag), typeof(UnitController))]
    readonly Filter castles = null!;

    [With(typeof(UnitData), typeof(UnitController), typeof(PlayerTag)), Without(typeof(DeadTag))]
    readonly Filter units = null!;
    readonly World world = null!;
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<IConfigsProvider> provider = new();
    readonly LazyInject<BattleVfxController> vfx = new();

    void ISystem.Init()
    {
        categories.Entered += e => OnUpgraded(e, ShowCategory);
        properties.Entered += e => OnUpgraded(e, ShowProperty);
    }

    /// <summary>All happens in the call that tells of the upgrade.</summary>
    public void Run() { }

    /// <summary>
    /// Entered calls this at once, so an entity that is to carry an UpgradeEvent must have it
    /// before it gets its effect component. Otherwise it is marked for destruction here, before its
    /// value is handed out.
    /// </summary>
    void OnUpgraded(Entity request, Action<Entity> show)
    {
        if (battleManager.OrNull is not { IsBattle: true })
            return;
        show(request);
        // whoever hands out the new value ends the others
        if (!request.Has<UpgradeEvent>())
            request.Tag<Destroy>();
    }

    void ShowCategory(Entity request)
    {
        var group = request.Get<UpgradeCategoryEffect>().Group;
        var upgrades = group.Properties.SelectMany(k => Find(k)?.Upgrades ?? []);
        // For a category the people are those on the player's castles, whatever its properties
        // name. For a single property, Targets looks for them on the units whose blueprint is
        // upgraded.
        var targets =
            group.UpgradeEffect == UpgradeEffectType.AttachedUnit
                ? CastlePeople()
                : Targets(group.UpgradeEffect, upgrades);
        // A unit is listed once for each upgrade that names its blueprint. If health and damage
        // both name it, it stands there twice, and Distinct leaves one effect.
        foreach (var target in targets.Distinct())
        {
            foreach (var key in group.Properties)
                UpdateSkin(target, Find(key), group.UpgradeEffect);
            Play(target, target.Get<UpgradeEffect>().Category);
        }
    }

    void ShowProperty(Entity request)
    {
        if (Find(request.Get<UpgradePropertyEffect>().Key) is { } property)
            foreach (var target in Targets(property.UpgradeEffect, property.Upgrades).Distinct())
                Play(target, target.Get<UpgradeEffect>().Property);
    }

    /// <summary>
    /// A property that is not in the config has no actions. Of the others only those count that are
    /// meant for this kind of target, since a building and the person on it are dressed apart.
    /// </summary>
    void UpdateSkin(Entity target, UnitPropertyView? property, UpgradeEffectType shownOn)
    {
        foreach (var action in property?.OpenActions.Actions ?? [])
            if (action.ShownOn == shownOn)
                action.UpdateView(target, DI.Need<BattleUnitsController>());
    }

    UnitPropertyView? Find(UnitPropertyKey key) =>
        provider.Value.GetConfig<UnitPropertiesConfig>().Needed().GetProperty(key);

    /// <summary>A skill's effect has none: it is played here and now.</summary>
    List<Entity> Targets(UpgradeEffectType type, IEnumerable<UpgradeEntityData> upgrades)
    {
        var targets = new List<Entity>();
        // The upgrades are not looked at here, which is why CastlePeople can pass an empty list.
        if (type == UpgradeEffectType.Castle)
        {
            foreach (var castle in castles)
                targets.Add(castle);
            return targets;
        }
        foreach (var upgrade in upgrades)
        foreach (var unit in units)
        {
            // An upgrade without a blueprint matches no unit.
            if (unit.Get<UnitData>().UnitInfo.Id != upgrade.Blueprint?.Id)
                continue;
            if (type == UpgradeEffectType.UpgradeTarget)
                targets.Add(unit);
            else if (type == UpgradeEffectType.AttachedUnit && PersonOn(unit) is { Exists: true } person)
                targets.Add(person);
            else if (type == UpgradeEffectType.SkillEffect)
                foreach (var skill in upgrade.FindSkills(unit))
                    PlayHit(unit, skill);
        }
        return targets;
    }

    /// <summary>
    /// Castles without a person yield a default entity, which the check of Exists drops.
    /// </summary>
    List<Entity> CastlePeople() => [.. Targets(UpgradeEffectType.Castle, []).Select(PersonOn).Where(p => p.Exists)];

    /// <summary>
    /// Only the main entity of a group gives its member; for any other the result is the default
    /// entity, so callers must check Exists.
    /// </summary>
    static Entity PersonOn(Entity building) =>
        building.Try<GroupUnits>(out var group) && group.MainEntity == building ? group.Member : default;

    void Play(Entity target, VFXPreset? effect)
    {
        if (effect?.Asset is { } asset)
            vfx.OrNull?.CreateEffect(asset, target.Get<Position>(), world);
    }

    /// <summary>As if the skill had just hit its owner.</summary>
    void PlayHit(Entity unit, Entity skill)
    {
        // Execute is given no target, so the owner is set as the skill's selected target first.
        // Only the task for the hit effect is run, not the others of the skill, and a skill
        // without one shows nothing.
        skill.Get<SelectedTargets>().Init([unit]);
        skill.Get<Skill>().GetTaskFromExecute<CreateHitFXActionTask>()?.Execute(unit, skill, world);
    }
}
