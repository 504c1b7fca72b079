/*
 * Stages a short fight for one figure and turns what happens into a line of text that can be
 * compared. The constructor sets up the battle and finds the two castles of the lane, and these
 * serve for all figures. Try then has Prepare clear the lane and place the cast anew, enters the
 * figure as "hero", and calls Look after each frame. Look compares the traits of the entities in
 * watched with the values in seen and passes differences to Tell, which collects them in log.
 * Since watched, seen and log are shared between figures, nothing may be read before Prepare has
 * reset them.
 */
using System.Globalization;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

/// <summary>
/// The middle lane between two castles. One figure after the other meets the same cast there, and what changes is told:
/// a foe who pokes it, a mage behind him, a stray on the next lane, rocks on the other one, and a wounded friend.
/// </summary>
sealed class ProvingGround : IDisposable
{
    const int Lane = 1;

    /// <summary>
    /// Places are offsets from the middle of the lane, and each name is also the id of the
    /// blueprint to spawn.
    /// </summary>
    static readonly (string Name, bool IsPlayer, int Lane, Vector2 Place)[] cast =
    [
        ("foe", false, Lane, new(2, 0)),
        ("mage", false, Lane, new(4, 0)),
        ("stray", false, Lane - 1, new(2, 3)),
        ("friend", true, Lane, new(-1.5f, 0)),
    ];

    readonly BattleTrial battle = new(new() { Player = PlayerKind.Nobody });
    readonly DataSet data = new("config", "blueprints");
    readonly Dictionary<string, Entity> castles = [];
    readonly List<(string Name, Entity Entity)> watched = [];
    /// <summary>
    /// The entity is part of the key because several may bear one name, such as two shots in
    /// flight.
    /// </summary>
    readonly Dictionary<(string Name, Entity Entity, string Trait), float> seen = [];
    readonly List<(string Line, int Count)> log = [];
    readonly Vector2 middle;

    public ProvingGround()
    {
        // The instance needn't be kept here, as its constructor registers it in DI.
        _ = new Screen(Tell);
        // An error logged while a figure acts becomes part of its result.
        Log.Written += line =>
        {
            if (line.Level == LogLevel.Error)
                Tell($"{line}");
        };
        // Without the cycles that spawn enemies, only the cast and what the figure brings along
        // take part.
        foreach (var opponent in World.Having<SpawnEnemyCycle>())
            opponent.Destroy();
        Run(2);
        // Only this lane's castles are kept, which makes the two names unique.
        foreach (var castle in World.Having<CastleTag>())
            if (castle.Get<AssignedLine>().Value == Lane)
                castles[castle.Has<PlayerTag>() ? "our castle" : "their castle"] = castle;
        middle = (castles["our castle"].Get<Position>().Value + castles["their castle"].Get<Position>()) / 2;
    }

    World World => battle.World;

    /// <summary>All figures that have something to prove.</summary>
    public IEnumerable<string> Figures =>
        data.All<UnitBlueprintData>()
            .Except(data.Get<BlueprintsConfig>()!.UnitBlueprints)
            .Select(u => u.Id)
            .Except(["kid", .. cast.Select(c => c.Name)]);

    /// <summary>What comes of a figure's efforts in two and a half seconds.</summary>
    public string Try(string figure)
    {
        Prepare();
        Enter("hero", figure, true, Lane, default);
        // One frame passes before the first Look, which merely notes the hero's values: a trait
        // seen for the first time is not told.
        Run(1);
        Look();
        for (var frame = 0; frame < 150; frame++)
        {
            // The ultimate is cast half a second in, so there are two seconds left to see what it
            // does.
            if (frame == 30)
                Tap();
            Run(1);
            Look();
        }
        return string.Join(", ", log.Select(l => l.Count == 1 ? l.Line : $"{l.Line} x{l.Count}"));
    }

    public void Dispose() => battle.Dispose();

    static void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame();
    }

    void Prepare()
    {
        // Everything with a place goes, also what earlier figures summoned, except the two
        // castles, which are reset further down instead.
        foreach (var entity in World.Having<Position>())
            if (!castles.ContainsValue(entity))
                entity.Get<Destroy>();
        // else castles crumble in the end
        foreach (var clock in World.Having<BattleTimer>())
            clock.Get<BattleTimer>() = default;
        // The marks take effect in these frames. Only then are the lists emptied and the cast
        // entered, so nothing old is met again.
        Run(3);
        watched.Clear();
        seen.Clear();
        foreach (var (name, isPlayer, lane, place) in cast)
            Enter(name, name, isPlayer, lane, place);
        var rocks = data.Get<ObstacleBlueprintData>("rocks")!;
        var obstacle = new ObstacleInfo(rocks.Type, rocks, Lane + 1, 0, 0).AsUnitInfo();
        var entered = World.Spawn(obstacle, middle + new Vector2(2, -3), Lane + 1);
        // Set after the spawn, so that this number holds and not the blueprint's. Enter is not
        // used for rocks, as they come from an ObstacleBlueprintData.
        entered.Set(new Health(100));
        watched.Add(("rocks", entered));
        Run(30);
        // Wounded only after the half second of settling, so the friend has 50 when the hero
        // comes.
        Find("friend").Get<Health>().SetValue(50);
        // The castles outlive each figure, so their health is put back. A passive power near zero
        // keeps their own healing below what Look would tell.
        foreach (var (name, castle) in castles)
        {
            castle.Get<Health>().SetValue(3600);
            castle.Get<Skills>().PassiveSkill.Set(new Power(0.0001f));
            watched.Add((name, castle));
        }
        foreach (var pool in World.Having<ManaPool>())
        {
            pool.Get<ManaPool>().SetValue(4);
            if (pool.Has<PlayerTag>())
                watched.Add(("mana", pool));
        }
        // This Look fills seen with the state to compare against. Whatever it tells belongs to the
        // preparation and is thrown away with the log.
        Look();
        log.Clear();
        // Seeded last, so a figure meets the same chances whatever the preparation or the figures
        // before it have drawn.
        BattleRandom.Seed(1);
    }

    void Enter(string name, string blueprint, bool isPlayer, int lane, Vector2 place)
    {
        var unit = data.Get<UnitBlueprintData>(blueprint)!;
        var info = new UnitInfo(unit.Id, unit, null, isPlayer);
        if (unit.MainClass == ClassType.Castle)
            info.Upgrade = new(battle.State.PropertiesInfo!.Properties, isPlayer);
        // Watched from the start, otherwise Look would take the unit for a newcomer and name it by
        // its title.
        watched.Add((name, World.Spawn(info, middle + place, lane)));
    }

    /// <summary>The player casts the hero's ultimate skill at the mage.</summary>
    void Tap()
    {
        // The aim is where the mage was placed, even if it has moved since. A hero without an
        // ultimate skill is left alone.
        if (Find("hero").Try<Skills>(out var skills) && skills.UltimateSkill.Exists)
            skills.UltimateSkill.Get<ManualActivation>().SetPositionToActivate(middle + new Vector2(4, 0), Lane);
    }

    /// <summary>
    /// The first match counts, and an unknown name gives a default Entity.
    /// </summary>
    Entity Find(string name) => watched.Find(w => w.Name == name).Entity;

    /// <summary>Tells what is other than in the frame before.</summary>
    void Look()
    {
        // Newcomers are added in a loop of their own, as watched can't be changed while the next
        // loop goes through it.
        foreach (var entity in World.Having<Position>())
            if (!watched.Exists(w => w.Entity == entity))
                Welcome(entity);
        foreach (var (name, entity) in watched)
            if (!entity.Exists)
                Tell($"{name} is gone");
            else if (entity.Has<ManaPool>())
            {
                // Only a gain of more than 0.5 within one frame is told: from 4 to 6 reads "mana
                // +2". Spending isn't told.
                var pool = entity.Get<ManaPool>();
                // what comes by itself is less in a frame
                if (IsNew(name, entity, "", pool.CurrentValue, out var before) && pool.CurrentValue - before > 0.5f)
                    Tell($"{name} +{Format(pool.CurrentValue - before)}");
                Tell(name, entity, "room", pool.TotalValue);
                Tell(name, entity, "regeneration", entity.Get<ManaRegeneration>());
            }
            else
                Look(name, entity);
        // Taken out after the loop for the same reason as above, and so "is gone" is told just
        // once.
        watched.RemoveAll(w => !w.Entity.Exists);
        // Iron belongs to no entity, so default stands in the key. The empty trait makes it read
        // as a difference, like "iron +3".
        Tell("iron", default, "", (float)(double)DI.Need<BattleCurrencyManager>().GetCurrency(CurrencyType.Battle));
    }

    void Welcome(Entity entity)
    {
        // For shots and effects unit stays default, so its UnitInfo is null and the check on
        // InGame below leaves them in place.
        var name = entity.Try<UnitData>(out var unit)
            ? unit.UnitInfo is { Title: "" } own
                ? own.Id
                : unit.UnitInfo.Title
            : entity.Has<ProjectileTag>()
                ? "shot"
                : "effect";
        var place = entity.Get<Position>().Value - middle;
        watched.Add((name, entity));
        Tell($"{name} at {MathF.Round(place.X)} {MathF.Round(place.Y)}");
        // those that are shipped would bring their own numbers along
        if (unit.UnitInfo?.Data!.Data.InGame == true)
            entity.Get<Destroy>();
    }

    void Look(string name, Entity unit)
    {
        // An entity without Skills leaves both skill and skills at default, and their traits then
        // read as zero. Zero in each frame is no change, so nothing is told of what an entity
        // doesn't have.
        var (health, skill) = (Read<Health>(unit), unit.Try<Skills>(out var skills) ? skills.BaseSkill : default);
        Tell(name, unit, "", health.CurrentValue);
        Tell(name, unit, "full health", health.TotalValue);
        Tell(name, unit, "power", Read<Power>(unit));
        Tell(name, unit, "speed", Read<MovementSpeed>(unit));
        Tell(name, unit, "armour", Read<PhysicalArmor>(unit));
        Tell(name, unit, "magic armour", Read<MagicalArmor>(unit));
        Tell(name, unit, "returns", Read<ReturnDamageBuff>(unit).PercentReturn);
        Tell(name, unit, "hero time", Read<TimeSpawnHero>(unit).Value);
        Tell(name, unit, "range", Read<Range>(skill));
        Tell(name, unit, "cooldown", Read<CooldownTrigger>(skill).Value);
        Tell(name, unit, "regeneration", Read<Power>(skills.PassiveSkill));
        Tell(name, unit, "muted", skill.Has<MutedTag>());
        Tell(name, unit, "asleep", unit.Has<SleepingTag>());
        Tell(name, unit, "ours", unit.Has<PlayerTag>());
        Tell(name, unit, "dead", unit.IsDead());
        // Whole quarters are compared, as the angle itself may change in each frame: 80 to 95 goes
        // from 0 to 1 and is told, 95 to 170 is not.
        if (IsNew(name, unit, "quarter", MathF.Floor(Read<CircleMoveComponent>(unit).Angle / 90), out _))
            Tell($"{name} turns");
        if (!unit.Try<UnitController>(out var view) || view.Animation is not { } figure)
            return;
        Tell(name, unit, "coloured", figure.GetColor() != Colour.White);
        // Rounded to whole steps, so a walk from 0.4 to 0.6 is told as "at 1" and smaller moves
        // within a step are not.
        var place = MathF.Round(unit.Get<Position>().Value.X - middle.X);
        if (IsNew(name, unit, "place", place, out _))
            Tell($"{name} at {place}");
    }

    void Tell(string name, Entity entity, string trait, bool value)
    {
        if (IsNew(name, entity, trait, value ? 1 : 0, out _))
            Tell($"{name} is {(value ? "" : "not ")}{trait}");
    }

    /// <summary>Numbers that are not the figures' own stand for how many times the old they are.</summary>
    void Tell(string name, Entity entity, string trait, float value)
    {
        if (!IsNew(name, entity, trait, value, out var before))
            return;
        // Health from 100 to 60 reads "-40", power from 10 to 15 reads "power *1.5". Where the old
        // or new value is 0 there is no ratio, so the new value itself is written.
        if (trait == "")
            Tell($"{name} {(value > before ? "+" : "")}{Format(value - before)}");
        else
            Tell($"{name} {trait} {(value == 0 || before == 0 ? Format(value) : $"*{Format(value / before)}")}");
    }

    bool IsNew(string name, Entity entity, string trait, float value, out float before)
    {
        var isKnown = seen.TryGetValue((name, entity, trait), out before);
        // Stored even when the change is too small to tell, so a slow drift is never added up. At
        // 3600 health a frame has to change more than 3.6. Two zeros are no change, as the
        // comparison is strict.
        seen[(name, entity, trait)] = value;
        // a poke is nothing to somebody with health
        return isKnown && MathF.Abs(value - before) > 0.001f * Math.Max(MathF.Abs(value), MathF.Abs(before));
    }

    void Tell(string line)
    {
        // Only neighbours are merged: a, a, b, a becomes "a x2, b, a", which keeps the order of
        // events.
        if (log.Count > 0 && log[^1].Line == line)
            log[^1] = (line, log[^1].Count + 1);
        else
            log.Add((line, 1));
    }

    /// <summary>All zeros where it has none.</summary>
    static T Read<T>(Entity entity)
        where T : struct => entity.Try<T>(out var component) ? component : default;

    /// <summary>
    /// The invariant culture keeps the decimal point the same on each machine: 1.54 gives "1.5" and
    /// 2 gives "2".
    /// </summary>
    static string Format(float value) => value.ToString("0.#", CultureInfo.InvariantCulture);

    /// <summary>What players would see and hear beside the figures.</summary>
    sealed class Screen : ISfxManager, IUnitsRewardContainer, ITapRewardContainer
    {
        readonly Action<string> tell;

        public Screen(Action<string> tell)
        {
            // Assigned before the registrations, so a call that comes through DI finds it set.
            this.tell = tell;
            DI.Add<ISfxManager>(this, "core");
            DI.Add<IUnitsRewardContainer>(this, "core");
            DI.Add<ITapRewardContainer>(this, "core");
        }

        public void Play(SfxKey sfxKey) { }

        public void Play(SfxKey sfxKey, Source source) { }

        /// <summary>Walls and armour ring under every blow, whichever skill dealt it.</summary>
        public void Play(SfxSource sourceType, string? asset)
        {
            // A null asset is not one of the two left out, so it is told with an empty name.
            if (asset is not ("sounds/castle_hit" or "sounds/armour"))
                tell($"{asset} is heard");
        }

        public bool IsSfxSourcePlaying(SfxSource sourceType) => false;

        /// <summary>
        /// Needs at least one reward, and tells only the first.
        /// </summary>
        public void CreateInfoItem(
            IReadOnlyList<(CurrencyType Type, float Amount)> rewards,
            Vector2 position,
            bool isOrder
        ) => tell($"{rewards[0].Type} {rewards[0].Amount} is shown");

        public void CreatePropReward(UnitPropertyKey key, Vector2 position, bool isOrder) { }

        public void CreateTapItem(TapChanceData data, Vector2 position) => tell($"{data.Type} {data.Value} drops");
    }
}
