/*
 * Shows a panel for each living tower of the player. The container only says which entities count;
 * UpgradeBuildingController places its panel once in Init, fills it whenever it is opened, and
 * watches in Update for the tower to rise. The rows are copies of statPrefab, thrown away and
 * built again at each refresh. The tower can vanish before its panel does, so opening, clicking
 * and the end of the animation check Entity.Exists.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;
using static Vendral.Game.Data.UnitPropertyKeys;

namespace Vendral.Game.UI.Battle.Towers;

/// <summary>Gives each of the player's towers its panel.</summary>
public sealed class UpgradeBuildingsContainer : FieldButtons
{
    /// <summary>
    /// DeadTag excludes a tower, so the tag set in TakeDown also takes it out of this filter.
    /// </summary>
    protected override Filter Find(World world) =>
        world.Filter([typeof(BuildingData), typeof(Position), typeof(PlayerTag)], typeof(DeadTag));
}

/// <summary>The panel of one tower: its numbers as they were when it was opened or rose, and a button that takes it down.</summary>
public sealed class UpgradeBuildingController : FieldButton
{
    /// <summary>
    /// For these keys the row shows the tower's own Power. A damage key missing here falls back to
    /// the value from the collection.
    /// </summary>
    static readonly HashSet<UnitPropertyKey> damageKeys =
    [
        damage,
        TowerDefence_1_Archer.damage,
        TowerDefence_3_Lightning.damage,
        TowerDefence_4_Cannon.damage,
        TowerDefence_5_Fire.damage,
        TowerDefence_6_Ice.damage,
        TowerDefence_7_Beam.damage,
        TowerDefence_10_PowerfulArcher.damage,
    ];

    /// <summary>
    /// The same for Health, of which the current value is shown, so a damaged tower shows what it
    /// has left.
    /// </summary>
    static readonly HashSet<UnitPropertyKey> healthKeys =
    [
        health,
        UnitPropertyKeys.Mine.health,
        TowerDefence_1_Archer.health,
        TowerDefence_2_Summon.health,
        TowerDefence_3_Lightning.health,
        TowerDefence_4_Cannon.health,
        TowerDefence_5_Fire.health,
        TowerDefence_6_Ice.health,
        TowerDefence_7_Beam.health,
        TowerDefence_8_MagicSphere.health,
        TowerDefence_9_FountainOfLive.health,
        TowerDefence_10_PowerfulArcher.health,
        TowerDefence_11_ProtectiveTower.health,
    ];

    /// <summary>Where the panel stands: below a tower of the upper lane, above all others.</summary>
    readonly Node topContainer = null!;
    readonly Node bottomContainer = null!;
    readonly Label title = null!;

    /// <summary>A star on its side, once it has risen.</summary>
    readonly Node risen = null!;

    /// <summary>Of a tower that grows stronger by standing, and then the word that it has.</summary>
    readonly Countdown untilRise = null!;
    readonly Node hasRisen = null!;
    readonly Node statParent = null!;
    readonly UpgradeBuildingStatController statPrefab = null!;
    readonly UIButton destroyButton = null!;
    BuildingData data;

    /// <summary>
    /// Zero without a BuildingTime, the time left once a Timer runs, and before that the full wait.
    /// With a Value of 30 and a Timer at 12 the answer is 12.
    /// </summary>
    float SecondsToRise =>
        !Entity.Try<BuildingTime>(out var time) ? 0
        : time.Timer.Try<Timer>(out var timer) ? timer.TimeLeft
        : time.Value;

    public override void Init(Entity entity)
    {
        base.Init(entity);
        data = entity.Get<BuildingData>();
        var isBelow = entity.Get<AssignedLine>().Value == 0;
        container.Pivot = new(.5f, isBelow ? 1 : 0);
        container.Place = (isBelow ? bottomContainer : topContainer).Place;
        title.Localize(HeroCard.Find(entity.Get<UnitData>().UnitInfo.Id).Needed().Description.TitleKey.Needed());
        Own(destroyButton.OnClick.Where(_ => Entity.Exists).Subscribe(_ => TakeDown()));
        // At its end the countdown asks again what to show, so the word can take its place.
        untilRise.Ended += ShowRise;
    }

    public override void SetSelected(bool value)
    {
        if (value == Selected)
            return;
        base.SetSelected(value);
        if (!Entity.Exists)
            return;
        // The range follows the selection both ways, so this stands before the return for a
        // closing panel.
        if (data.BattleData.ShowRange && Entity.Try<UnitController>(out var unit))
            unit.View?.Node.Get<CastleController>()?.SetRangeViewActive(value);
        if (!value)
            return;
        UpdateData();
        ShowRise();
    }

    protected override void Update()
    {
        // The active star also serves as the mark that the rise was seen, so the animation starts
        // only once. The numbers are refreshed at its end, half a second later, and only if the
        // panel is open.
        if (!risen.Active && Entity.Try<BuildingLevel>(out var level) && level.Value > 1)
        {
            (risen.Active, risen.Scale) = (true, new(2.5f));
            risen.Grow(1, .5f).Ease(Ease.OutBack).OnEnd(ShowNewNumbers);
        }
    }

    void ShowNewNumbers()
    {
        if (Selected && Entity.Exists)
            UpdateData();
    }

    void ShowRise()
    {
        untilRise.Node.Active = Entity.Has<BuildingTime>();
        hasRisen.Active = Entity.Get<BuildingLevel>().Value > 1;
        if (untilRise.Node.Active)
            untilRise.Run(() => SecondsToRise);
    }

    void TakeDown()
    {
        // Closing comes before the tag, because SetSelected hides the range only while the entity
        // exists.
        SetSelected(false);
        Entity.Tag<DeadTag>();
    }

    /// <summary>A tower beyond the last of its levels has no rows.</summary>
    void UpdateData()
    {
        // The loop relies on Destroy taking the child out of Children at once; otherwise it would
        // not end.
        while (statParent.Children.Count > 0)
            statParent.Children[^1].Destroy();
        var properties = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();
        var metaValues = DI.Need<BuildingsManager>().GetStats(data.MetaData.Id);
        // The level is an index from zero: level 1 reads the second entry, and with two entries
        // level 2 finds none and gives no rows. The entry only chooses the keys; SetupValue finds
        // the numbers, and a key without one is left out.
        foreach (var stat in data.BattleData.Levels.ElementAtOrDefault(Entity.Get<BuildingLevel>().Value)?.Stats ?? [])
            if (SetupValue(stat.Key, metaValues) is { } value)
                statPrefab
                    .Node.Copy(statParent)
                    .Need<UpgradeBuildingStatController>()
                    .Init(value, properties.GetProperty(stat.Key));
        statParent.Active = statParent.Children.Count > 0;
    }

    /// <summary>What the tower has now, else what the collection says of it; null where neither knows.</summary>
    float? SetupValue(UnitPropertyKey key, Dictionary<UnitPropertyKey, float> metaValues) =>
        damageKeys.Contains(key) && Entity.Try<Power>(out var power) ? power.Value
        : healthKeys.Contains(key) && Entity.Try<Health>(out var life) ? life.CurrentValue
        : metaValues.TryGetValue(key, out var value) ? value
        : null;
}

/// <summary>One number of a tower.</summary>
public sealed class UpgradeBuildingStatController : Component
{
    readonly AddressableSpriteView statImage = null!;
    readonly Label statText = null!;

    /// <summary>
    /// One decimal is kept, so 12.34 becomes 12.3. Without a view the number stands alone and the
    /// image is hidden.
    /// </summary>
    public void Init(float value, UnitPropertyView? view)
    {
        // a factor leaves a trace on whole numbers, too
        statText.Text = AmountUtils.ToPrettyString(Math.Round(value, 1), format: "{0:0.##}{1}");
        statImage.Node.Active = view != null;
        statImage.SetSprite(view?.Icon);
    }
}
