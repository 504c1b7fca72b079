using Vendral.Game.Battle.Components;
using Vendral.Game.Meta.Time;

namespace Vendral.Game.Battle.Systems;

/// <summary>
/// Turns the projectiles that circle round the player's castle, as far out as it shoots. They are spread evenly anew
/// whenever one comes or goes.
/// </summary>
sealed class ProjectileCircleMoveSystem : ISystem
{
    [With(typeof(CircleMoveComponent), typeof(ProjectileController))]
    readonly Filter circling = null!;

    [With(typeof(MainPlayerCastleTag), typeof(UnitController))]
    readonly Filter castles = null!;
    readonly ITimeManager time = null!;
    int countCircle;

    public void Run()
    {
        if (circling.Count == 0)
            countCircle = 0;
        if (time.ScaledDeltaTime == 0 || circling.Count == 0 || castles.Count == 0)
            return;
        Entity castle = default;
        foreach (var each in castles)
            castle = each;
        var radius = castle.Get<Skills>().BaseSkill.Try<Range>(out var range) ? range.Value : 0;
        if (radius == 0 || castle.Get<UnitController>().View is not { } view)
            return;
        if (circling.Count != countCircle)
            Spread();
        foreach (var projectile in circling)
            UpdateMove(projectile, castle, view.HitPosition, radius);
    }

    void Spread()
    {
        countCircle = circling.Count;
        var place = 0;
        foreach (var projectile in circling)
            projectile.Get<CircleMoveComponent>().Angle = ++place * 360f / countCircle;
    }

    void UpdateMove(Entity projectile, Entity castle, Vector2 centre, float radius)
    {
        var owner = projectile.Get<Invoker>().Entity;
        if (!owner.Exists || owner.IsDead())
        {
            projectile.Tag<Destroy>();
            return;
        }
        ref var circle = ref projectile.Get<CircleMoveComponent>();
        var power = (circle.UsePositionCastle ? castle : owner).Get<Power>().Value;
        projectile.Set(new Power(projectile.Try<Percent>(out var percent) ? power / 100 * percent : power));
        var speed = projectile.Get<ParentSkill>().Skill.Try<MovementSpeed>(out var degrees) ? degrees.Value : 0;
        circle.Angle += speed * time.ScaledDeltaTime * (int)circle.MovingType;
        var move = projectile.Get<ProjectileController>().Move;
        move.SetPosition(BallisticUtils.GetRadiusPoint(centre, radius, circle.Angle));
        move.Velocity = BallisticUtils.Heading(circle.Angle + 90 * (int)circle.MovingType);
    }
}
