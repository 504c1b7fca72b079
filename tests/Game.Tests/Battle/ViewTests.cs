using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

public sealed class ViewTests : IDisposable
{
    readonly Theatre theatre = new();

    public void Dispose()
    {
        theatre.Dispose();
        Assert.Empty(theatre.Trouble);
    }

    [Fact]
    public void A_unit_walks_strikes_and_falls_and_its_view_serves_the_next_one()
    {
        var unit = theatre.Enter("guard", true, new(-3, 0));
        unit.Set(new Health(10));
        theatre.Run(6);
        var view = (UnitView)unit.Get<UnitController>().View!;
        Assert.Equal(AnimationType.Idle, view.Figure.GetCurrentAnimationType());

        var move = view.UnitMoveController;
        move.SetSpeed(2);
        move.SetMoveState(true);
        move.SetTargetPosition(new(-2, 0));
        theatre.Run(20);
        Assert.Equal(AnimationType.Run, view.Figure.GetCurrentAnimationType());
        theatre.Run(20);
        Assert.Equal(AnimationType.Idle, view.Figure.GetCurrentAnimationType());
        Assert.Equal(new(-2, 0), unit.Get<Position>().Value);

        var blow = Wait(unit, "hit");
        view.Figure.PlayAnimation(AnimationType.Attack, 1, -1, false, true, false);
        theatre.Run(10);
        Assert.Null(blow.Event);
        theatre.Run(15);
        Assert.Equal(AnimationType.Attack, blow.Event?.Track);

        unit.Get<Health>().SetValue(0);
        theatre.Run(10);
        Assert.Equal(AnimationType.Death, view.Figure.GetCurrentAnimationType());
        theatre.Run(120);
        Assert.False(unit.Exists);
        Assert.False(view.Node.Active);

        // the pool hands its views out in turn
        var next = unit;
        for (var left = 500; !view.Node.Active && left > 0; left--)
        {
            next = theatre.Enter("finch", false, new(5, 1));
            theatre.Run();
        }
        theatre.Run(10);
        Assert.Same(view, next.Get<UnitController>().View);
        Assert.Equal("finch", view.Id);
        Assert.True(view.Figure.Skeleton.Flip < 0);
        Assert.Equal(new(5, 1), view.Node.World);
    }

    [Fact]
    public void An_effect_goes_when_it_is_over_or_when_its_unit_does()
    {
        var unit = theatre.Enter("guard", true, default);
        theatre.Run(10);
        var view = (UnitView)unit.Get<UnitController>().View!;
        var (blow, ice) = (theatre.New(), theatre.New());
        theatre.Effects.Play("views/effects/blade_hit", blow, default, view.Figure.RenderRoot);
        theatre.Effects.Play("views/effects/ice_block", ice, default, view.Figure.RenderRoot);
        theatre.Run(60);
        Assert.Equal((false, true), (blow.Exists, ice.Exists));
        Assert.NotEqual(Colour.White, view.Figure.GetColor());

        unit.Get<DeadTag>();
        theatre.Run(2);
        Assert.False(ice.Exists);

        theatre.Effects.Play("views/effects/blade_hit", theatre.New(), default, view.Figure.RenderRoot);
        unit.Get<Destroy>();
        theatre.Run(2);
        Assert.DoesNotContain(view.Node.Below<FxController>(true), _ => true);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_shot_follows_its_target_and_ends_where_that_is_or_was_last(bool goes)
    {
        var target = theatre.Enter("guard", false, new(6, 0));
        theatre.Run(10);
        var view = target.Get<UnitController>().View!;
        var shot = theatre.New();
        shot.Set<Position>(Vector2.Zero);
        shot.Set(new ProjectileViewAsset("views/shots/arrow", true));
        var (flight, look) = theatre.Effects.CreateProjectile(shot);

        flight.Fly(target, new LinearPath(6, 0), 1);
        view.Node.World = new(6, 3);
        var end = view.HitPosition;
        for (var frames = 0; !flight.Reached; frames++)
        {
            Assert.True(frames < 90);
            if (goes && frames == 20)
                target.Get<Destroy>();
            theatre.Run();
            flight.UpdatePosition();
        }

        Assert.Equal(0, Vector2.Distance(end, flight.Node.World), .001f);
        look.ReleaseRender();
        Assert.Contains(flight, Enumerable.Range(0, 500).Select(_ => theatre.Effects.CreateProjectile(shot).Move));
    }

    [Fact]
    public void Who_stands_on_a_castle_strikes_for_it_and_goes_with_it()
    {
        var slot = new CastleEquipSlotUnitSkeletonComponent { IdSkeleton = "guard", GroupUnitData = new() };
        var castle = theatre.Enter("castle", true, default, new() { Components = [new CastleTagComponent(), slot] });
        theatre.Run(20);
        var person = castle.Get<GroupUnits>().Member;
        Assert.True(person.Get<UnitController>().View!.Node.World.Y > 1);

        var blow = Wait(castle, "hit");
        castle.Get<UnitController>().Animation!.PlayAnimation(AnimationType.Attack, 1, -1, false, true, false);
        theatre.Run(30);
        Assert.NotNull(blow.Event);

        castle.Get<Destroy>();
        theatre.Run();
        Assert.False(person.Exists);
    }

    [Fact]
    public void A_steady_frame_makes_no_garbage()
    {
        for (var i = 0; i < 20; i++)
            theatre.Enter("guard", i % 2 == 0, new(i % 2 == 0 ? -18 : 18, i / 2f - 5), Fighters.Knight);
        theatre.Run(200);

        var before = GC.GetAllocatedBytesForCurrentThread();
        theatre.Run(120);

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Fogs_know_who_stands_in_them()
    {
        foreach (var x in new[] { 4f, 5f })
        {
            var fog = theatre.New();
            fog.Set<Position>(new Vector2(x, 0));
            new ObstacleInfo(ObstacleType.Fog, new(), 0, 0, 0).SetupEntity(fog);
            fog.Set(new SkeletonAsset(theatre.Looks.GetSkeleton("fog")!));
        }
        var unit = theatre.Enter("guard", true, default);
        theatre.Run(10);

        var counts = new List<int>();
        for (var x = 0f; x < 10; x += .5f)
        {
            unit.Get<UnitController>().View!.Node.World = new(x, 0);
            theatre.Run(2);
            var count = unit.Try<InsideFog>(out var inside) ? inside.Count : 0;
            if (counts.Count == 0 || counts[^1] != count)
                counts.Add(count);
        }

        Assert.Equal([0, 1, 2, 1, 0], counts);
    }

    [Fact]
    public void A_battle_goes_the_same_way_whether_it_is_seen_or_not()
    {
        var unseen = Fight(false);

        Assert.Equal(unseen, Fight(true));
        Assert.Contains("0", unseen);
    }

    /// <summary>The health of all, each half second.</summary>
    static List<string> Fight(bool isSeen)
    {
        using var theatre = new Theatre();
        var units = new List<Entity>();
        for (var i = 0; i < 3; i++)
        {
            units.Add(theatre.Enter("guard", true, new(-2, i), Fighters.Knight));
            units.Add(theatre.Enter("tusker", false, new(2, i), Fighters.Troll));
        }
        new Node().Add<WorldCamera>();
        var log = new List<string>();
        for (var i = 0; i < 60; i++)
        {
            theatre.Run(30);
            log.AddRange(units.Select(u => u.Try<Health>(out var health) ? $"{health.CurrentValue}" : "0"));
            if (isSeen)
                Painter.Picture(320, 180).Dispose();
        }
        return log;
    }

    /// <summary>Drawn particles use up the chance of the looks, which also throws the fallen, at whom shots still fly.</summary>
    [Fact]
    public void A_whole_battle_owes_nothing_to_the_chance_of_its_looks()
    {
        var unseen = Tell(drawsAFrame: 0);

        Assert.Equal(unseen, Tell(drawsAFrame: 3));
        Assert.Contains(unseen, line => line.Contains("Red Squib") && line.Contains("hits"));

        static List<string> Tell(int drawsAFrame)
        {
            using var battle = new BattleTrial(
                new() { Points = 130, Deck = ["ember", "dune", "keg", "finch", "mortar"] }
            );
            var lines = new List<string>();
            _ = new BattleLog(battle.World, lines.Add);
            Loop.At(FrameStep.LateUpdate, () => _ = Enumerable.Range(0, drawsAFrame).Sum(_ => Rng.Looks.Value));
            battle.Run();
            return lines;
        }
    }

    [Fact]
    public void A_life_bar_falls_at_once_and_what_was_lost_follows_later()
    {
        var unit = theatre.Enter("guard", true, default);
        unit.Set(new Health(100));
        theatre.Run(10);
        var bar = unit.Get<UnitController>().View!.Node.Below<UnitHealthController>().Single();

        unit.Get<Health>().SetValue(60);
        theatre.Run(15);
        Assert.Equal((.6f, 1), (MathF.Round(bar.PercentBar, 3), bar.PercentBackBar));
        theatre.Run(55);
        Assert.Equal(.6f, bar.PercentBackBar, .001f);
    }

    /// <summary>Before it has begun, and in its midst.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(8)]
    public void Nobody_waits_for_an_animation_that_is_cut_short(int frames)
    {
        var unit = theatre.Enter("guard", true, default);
        theatre.Run(10);
        var figure = unit.Get<UnitController>().Animation!;
        figure.PlayAnimation(AnimationType.Attack, 1, -1, false, true, false);
        var blow = Wait(unit, "hit");
        theatre.Run(frames);
        Assert.False(blow.IsCanceled);
        figure.PlayAnimation(AnimationType.Skill, 1, -1, false, true, false);
        Assert.True(blow.IsCanceled);
    }

    [Fact]
    public void Who_is_killed_in_the_first_of_three_blows_falls_at_once()
    {
        var unit = theatre.Enter("guard", true, default);
        unit.Set(new Health(10));
        theatre.Run(10);
        var figure = unit.Get<UnitController>().Animation!;
        figure.PlayAnimation(AnimationType.Attack, 3, -1, false, true, false);
        theatre.Run(8);

        unit.Get<Health>().SetValue(0);
        theatre.Run(4);

        Assert.Equal(AnimationType.Death, figure.GetCurrentAnimationType());
    }

    /// <summary>Not over the heads of those who felled him, and out of sight.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_fallen_fly_towards_their_own_castle_also_when_they_looked_back(bool isPlayers)
    {
        var back = isPlayers ? -1 : 1;
        var unit = theatre.Enter("guard", isPlayers, default);
        unit.Set(new Health(10));
        theatre.Run(10);
        var (figure, move) = (unit.Get<UnitController>().Animation!, unit.Get<UnitController>().Move!);
        move.SetSpeed(2);
        move.SetMoveState(true);
        move.SetTargetPosition(new(9 * back, 0));
        theatre.Run(15);
        Assert.Equal(isPlayers, figure.FacesLeft);
        var place = figure.RenderRoot.World.X;

        unit.Get<Health>().SetValue(0);
        theatre.Run(30);

        Assert.True((figure.RenderRoot.World.X - place) * back > .5f);
    }

    [Fact]
    public void Who_walks_on_after_a_blow_does_not_slide_along_in_its_pose()
    {
        var unit = theatre.Enter("guard", true, default);
        theatre.Run(10);
        var (figure, move) = (unit.Get<UnitController>().Animation!, unit.Get<UnitController>().Move!);
        figure.PlayAnimation(AnimationType.Attack, 1, -1, false, true, false);
        move.SetSpeed(2);
        move.SetMoveState(true);
        move.SetTargetPosition(new(9, 0));

        theatre.Run(15);
        Assert.Equal(AnimationType.Attack, figure.GetCurrentAnimationType());
        theatre.Run(12);
        Assert.Equal(AnimationType.Run, figure.GetCurrentAnimationType());
    }

    [Theory]
    [InlineData(false, AnimationType.Idle)]
    [InlineData(true, AnimationType.Attack)]
    public void A_cancelled_blow_is_cut_short_only_where_no_skill_listens(bool listens, AnimationType expected)
    {
        var unit = theatre.Enter("guard", true, default);
        theatre.Run(10);
        var figure = ((UnitView)unit.Get<UnitController>().View!).Figure;
        figure.PlayAnimation(AnimationType.Attack, 1, -1, false, false, true);
        if (listens)
            Wait(unit, "hit");
        theatre.Run(4);

        figure.FsmSwitchService.Return();
        theatre.Run(4);

        Assert.Equal(expected, figure.GetCurrentAnimationType());
    }

    [Theory]
    [InlineData(SkeletonPointsType.SkeletonPoints, PointKeys.Arm, "shot-slot")]
    [InlineData(SkeletonPointsType.NotOptimized, PointKeys.Arm, "armB")]
    [InlineData(SkeletonPointsType.NotOptimized, PointKeys.Head, "head")]
    [InlineData(SkeletonPointsType.NotOptimized, PointKeys.Body, "")]
    public void A_look_says_how_its_points_are_found(SkeletonPointsType type, string key, string name)
    {
        var unit = theatre.Enter("guard", true, new(3, 1));
        unit.Set(new SkeletonAsset(new() { Asset = Look.Folder + "guard", InitPointType = type }));
        theatre.Run(10);
        var view = unit.Get<AnimationSystemEntity>().View.Figure;

        var place = view.Skeleton.Point(name) ?? view.Skeleton.Bone(name) ?? default;
        Assert.Equal(Vector2.Transform(place, view.Node.ToWorld), unit.Get<SkeletonPointsData>().GetPosition(key));
    }

    [Fact]
    public void A_plain_obstacle_plays_takes_a_colour_at_once_and_is_given_back()
    {
        var view = Templates.Build<ObstacleViewController>("views/battle/Prop");
        var entity = theatre.New();
        var info = DI.Need<BattlePreloadManager>().Skeletons.GetSkeletonViewInfo(theatre.Looks.GetSkeleton("post")!);
        view.InjectActivation(entity, info, "default");
        Assert.Equal(default, view.GetColor());
        theatre.Run(6);

        view.SetColor(VfxColors.Slow);
        view.PlayAnimation(AnimationType.Attack, 1, -1, false, false, false);
        theatre.Run(4);
        Assert.Equal((AnimationType.Attack, VfxColors.Slow), (view.GetCurrentAnimationType(), view.GetColor()));
        Assert.False(view.TryResetCurrentAnimationState(AnimationType.Skill));
        Assert.True(view.TryResetCurrentAnimationState(AnimationType.Attack));
        theatre.Run(2);
        Assert.Equal(AnimationType.Idle, view.GetCurrentAnimationType());

        var blow = Wait(view.Entity, "hit");
        view.Disable();
        Assert.True(blow.IsCanceled);
        Assert.Equal((false, false, default), (view.IsAllInit, view.RenderRoot.Active, view.GetColor()));
    }

    [Fact]
    public void Who_has_walked_through_ruins_is_marked()
    {
        var ruins = theatre.New();
        ruins.Set<Position>(Vector2.Zero);
        new ObstacleInfo(ObstacleType.Ruins, new(), 0, 0, 0).SetupEntity(ruins);
        ruins.Set(new SkeletonAsset(theatre.Looks.GetSkeleton("ruins")!));
        var unit = theatre.Enter("guard", true, default);
        theatre.Run(10);
        Assert.False(unit.Has<ExitedRuinsTag>());

        unit.Get<UnitController>().View!.Node.World = new(5, 0);
        theatre.Run(2);

        Assert.True(unit.Has<ExitedRuinsTag>());
    }

    [Fact]
    public void A_beam_lies_between_its_ends_and_tells_when_it_is_over()
    {
        var (target, beam, effect) = (theatre.New(), theatre.New(), theatre.New());
        target.Set<Position>(new Vector2(1, 5));
        beam.Set(new BeamComponent(target));
        effect.Set(new Invoker(beam));
        effect.Set<Position>(new Vector2(1, 1));
        var fx = (FxController)theatre.Effects.Play("views/effects/flash", effect, default);
        var finished = 0;
        using var listening = fx.OnFinishPlay.Subscribe(_ => finished++);

        var (hit, along) = (fx.Particles.First(), fx.Particles.Last());
        Assert.Equal((new(1, 1), new(1, 3)), (hit.Node.World, along.Node.World));
        Assert.Equal((90, 4.5f), (MathF.Round(along.Node.Angle), along.Area.X));
        theatre.Run(22);
        Assert.Equal((0, true), (finished, effect.Exists));
        theatre.Run(6);
        Assert.Equal((1, false), (finished, effect.Exists));
    }

    [Fact]
    public void Parts_of_effects_start_fade_and_take_turns()
    {
        var sparks = theatre.Effects.Play("views/effects/rainbow", theatre.New(), default).Particles.Last();
        Assert.Equal((false, true), (sparks.Auto, sparks.Playing));

        var shot = theatre.Effects.Spawn("views/shots/spark", default, theatre.Effects.Node);
        shot.Need<VfxViewContainer>().SwitchState(VfxViewContainer.State.InVisible);
        var wall = theatre.Effects.Play("views/effects/fire_wall", theatre.New(), default);
        theatre.Run(90);

        Assert.Equal([("smoke", 1f)], shot.Below<Emitter>().Select(part => (part.Node.Name, part.Alpha)));
        Assert.InRange(wall.Particles.Single(part => part.Node.Name == "smoke").Alpha, .05f, .95f);
    }

    static EventTask Wait(Entity unit, string key)
    {
        var wait = new EventTask(unit, AnimationType.Attack, key);
        wait.Begin();
        return wait;
    }
}
