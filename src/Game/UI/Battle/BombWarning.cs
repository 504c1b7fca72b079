using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>Shows where a bomb of the opponent falls as soon as its fuse is lit, and whose it is, until its smoke has gone.</summary>
public sealed class BombWarning : FieldMark
{
    readonly Node mark = null!;

    /// <summary>What the bomb will hit; it is shown as long as the fuse burns.</summary>
    readonly Node area = null!;
    readonly Panel fuse = null!;
    readonly Node spark = null!;
    readonly Label sender = null!;
    readonly SfxKey sound = new();
    Filter? aims;

    /// <summary>Whatever of the opponent's nobody can hit; few things are.</summary>
    Filter? spells;

    /// <summary>On the screen, while one can still walk away from there.</summary>
    public Rect? Area => mark.Active && area.Active ? area.WorldRect : null;

    /// <summary>For each battle.</summary>
    public void Init(World world, string opponent)
    {
        aims = world.Filter([typeof(BombAim)]);
        spells = world.Filter(
            [typeof(AITag), typeof(NotTargetTag), typeof(UnitData), typeof(Position)],
            typeof(DeadTag)
        );
        sender.Localize("BATTLE_BOMB", data: opponent);
        mark.Active = false;
    }

    protected override void Created() => spark.Grow(.7f, .1f).Ease(Ease.InOutSine).Loop(-1, Loops.Back);

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var (wasShown, next) = (mark.Active, Find());
        mark.Active = next != null;
        if (next is not var (bomb, place, seconds))
            return;
        if (!wasShown)
            Light(seconds);
        Point = place;
        area.Active = aims is { Count: > 0 };
        area.Size = new(2 * CardAim.Radius(bomb) * PerWorldUnit);
        spark.AnchorLow = spark.AnchorHigh = new(fuse.Share, .5f);
    }

    void Light(float seconds)
    {
        Feedback.Play(sound);
        fuse.Share = 1;
        Tween.To(fuse, () => fuse.Share, share => fuse.Share = share, 0, seconds).Ease(Ease.Linear);
    }

    BombAim? Find()
    {
        if (aims is { Count: > 0 })
            return aims.First.Get<BombAim>();
        if (spells == null)
            return null;
        foreach (var spell in spells)
            if (spell.Get<UnitData>().UnitInfo is { Data: not null, Aim: SpellAim.Spot } bomb)
                return new(bomb, spell.Get<Position>(), 0);
        return null;
    }
}
