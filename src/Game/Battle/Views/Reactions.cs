using System.Numerics;
using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// How a figure is set down and takes a blow, whatever animation it is in. Only its picture moves, so the fight does
/// not notice.
/// </summary>
public sealed class Reactions : Component
{
    const float FlashTime = 0.05f;
    const float FallTime = 0.14f;

    /// <summary>Seconds until it stands calm again.</summary>
    const float Settling = 0.35f;

    /// <summary>Of the swings after a blow or a landing, in radians a second.</summary>
    const float Swing = 26;

    readonly LazyInject<ISfxManager> sfxManager = new();

    /// <summary>What every blow knocks off it.</summary>
    readonly Emitter? chips;
    float sinceDrop = float.PositiveInfinity;
    float sinceHit = float.PositiveInfinity;
    float back;

    public bool Flashes { get; set; } = true;

    /// <summary>How far a blow bends it back, as a share of its height.</summary>
    public float Lean { get; set; } = 0.16f;

    /// <summary>From how high it is let down, in units of its drawing.</summary>
    public float Drop { get; set; } = 110;

    /// <summary>Keys of what every blow sounds like, and one on armour.</summary>
    public string? HitSound { get; set; }
    public string? ArmourSound { get; set; }

    SkeletonView Figure => field ??= Node.Need<SkeletonView>();

    public void Appear()
    {
        sinceDrop = Drop > 0 ? 0 : float.PositiveInfinity;
        On = true;
        // it is drawn before its first update, and would be seen on the ground
        Pose();
    }

    public void TakeHit(Entity unit)
    {
        // a hail of blows would keep it white
        if (sinceHit < 5 * FlashTime)
            return;
        (sinceHit, back, On) = (0, unit.Has<PlayerTag>() ? -1 : 1, true);
        if ((unit.Has<PhysicalArmor>() ? ArmourSound ?? HitSound : HitSound) is { } sound)
            sfxManager.OrNull?.Play(SfxSource.World, sound);
        chips?.Play();
    }

    protected override void Update()
    {
        sinceDrop += Loop.Scaled.Delta;
        sinceHit += Loop.Scaled.Delta;
        Pose();
        On = sinceHit < Settling || sinceDrop < FallTime + Settling;
    }

    void Pose()
    {
        var falling = Math.Min(1, sinceDrop / FallTime);
        var squash = 0.16f * Swinging(sinceDrop - FallTime);
        var lean = back * Lean * Swinging(sinceHit);
        Figure.Sway = new Matrix3x2(1 + squash, 0, lean, 1 - squash, 0, Drop * (1 - falling * falling));
        Figure.Flash = Flashes && sinceHit <= FlashTime;
    }

    protected override void Disabled()
    {
        sinceDrop = sinceHit = float.PositiveInfinity;
        (Figure.Sway, Figure.Flash) = (Matrix3x2.Identity, false);
    }

    static float Swinging(float time) =>
        time is > 0 and < Settling ? MathF.Sin(time * Swing) * MathF.Pow(1 - time / Settling, 2) : 0;
}
