using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>
/// Cries out while the player's castles melt: to the beats of a drum the one that loses most flashes, and its edge of the
/// screen glows. Each threshold does so once a battle, since nobody listens to a siren.
/// </summary>
public sealed class CastleAlarm : FieldMark
{
    /// <summary>Seconds of each beat.</summary>
    const float FlashTime = .1f;
    const float GlowTime = .9f;

    /// <summary>Of the castles' health, the highest first.</summary>
    readonly float[] thresholds = [];
    readonly int beats;

    /// <summary>Seconds from one beat to the next, as in the sound.</summary>
    readonly float every;
    readonly SfxKey sound = new();
    readonly Panel glow = null!;
    readonly LazyInject<BattleState> state = new();
    Filter? castles;
    SkeletonView? castle;
    int passed;
    float age;

    /// <summary>For each battle.</summary>
    public void Init(World world)
    {
        castles = world.Filter([typeof(MainPlayerCastleTag), typeof(UnitController), typeof(Health)], typeof(DeadTag));
        passed = 0;
        Stop();
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (castles is not { Count: > 0 })
            Stop();
        else if (
            IsDue(castles.First.Get<Health>().Percent)
            && state.Value.BattleInfo?.Toll is { IsOutOfTime: false, LeakingLine: { } line }
        )
            Cry(line);
        if (castle == null)
            return;
        age += Loop.Scaled.Delta;
        var sinceBeat = age - every * Math.Min(beats - 1, (int)(age / every));
        castle.Flash = sinceBeat < FlashTime;
        glow.Colour = Colour.White.Fade(Math.Max(0, 1 - sinceBeat / GlowTime));
        if (sinceBeat >= GlowTime)
            Stop();
    }

    /// <summary>A blow that takes the castles past two thresholds is one reason to cry.</summary>
    bool IsDue(float health)
    {
        var before = passed;
        while (passed < thresholds.Length && health < thresholds[passed])
            passed++;
        return passed > before && health > 0;
    }

    void Cry(int line)
    {
        Stop();
        var hit = castles.Needed().First(castle => castle.Get<AssignedLine>().Value == line);
        var view = hit.Get<UnitController>().View.Needed();
        (castle, age, glow.On) = (view.Node.Need<UnitViewController>().Figure, 0, true);
        Point = new(Camera.Seen.Left, view.Node.World.Y);
        Feedback.Play(sound);
    }

    void Stop()
    {
        castle?.Flash = false;
        (castle, glow.On) = (null, false);
    }
}
