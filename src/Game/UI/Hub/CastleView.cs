using R3;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Hub;

/// <summary>The player's castle, as wide as its place. Its gunner fires a salute for whatever makes it stronger.</summary>
public sealed class CastleView : Component
{
    /// <summary>Of the drawing, with room at both sides.</summary>
    const float Width = 330;

    readonly Node drawing = null!;
    readonly SkeletonView walls = null!;
    readonly SkeletonView gunner = null!;
    readonly Emitter sparkles = null!;

    public void Init(CompositeDisposable disp)
    {
        Dress(walls, "views/looks/castle");
        Dress(gunner, "views/looks/gunner");
        var upgrades = DI.Need<MetaUpgradeManager>();
        upgrades.OnUpgrade.Subscribe(_ => Salute()).AddTo(disp);
        upgrades.OnUpgradeCategory.Subscribe(_ => Salute()).AddTo(disp);
    }

    protected override void Update()
    {
        if (gunner.Skeleton.Track is { Loop: false } shot && shot.Time >= shot.Length)
            Rest();
    }

    protected override void LateUpdate() => drawing.Scale = new(Node.Size.X / Width);

    void Salute()
    {
        walls.Skeleton.Play("attack_1", false);
        gunner.Skeleton.Play("attack_1", false);
        sparkles.Play();
    }

    void Rest()
    {
        walls.Skeleton.Play("idle_1", true);
        gunner.Skeleton.Play("idle_1", true);
    }

    static void Dress(SkeletonView view, string look)
    {
        view.Skeleton.Set(Wardrobe.Take(view.Node, look));
        view.Skeleton.Play("idle_1", true);
        view.Auto = Loop.Real;
    }
}
