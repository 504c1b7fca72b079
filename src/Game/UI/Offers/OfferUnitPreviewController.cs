using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI.Offers;

/// <summary>The first hero of an offer shows what he can: he stands, runs, stands and strikes, over and over.</summary>
public sealed class OfferUnitPreviewController : Component
{
    /// <summary>A step without a time lasts as long as its movement.</summary>
    static readonly (AnimationType Type, float? Seconds)[] routine =
    [
        (AnimationType.Idle, .5f),
        (AnimationType.Run, 1),
        (AnimationType.Idle, .5f),
        (AnimationType.Attack, null),
    ];

    readonly SkeletonView skeletonGraphic = null!;
    int step;
    float timeLeft;

    /// <summary>Without a hero among the rewards its object is switched off.</summary>
    public void Init(IEnumerable<BaseReward> rewards)
    {
        var hero = HeroCard.Find(rewards.OfType<HeroReward>().FirstOrDefault()?.HeroKey ?? "");
        Node.Active = hero != null;
        if (hero == null)
            return;
        hero.Dress(skeletonGraphic);
        skeletonGraphic.Auto = Loop.Real;
        skeletonGraphic.Node.Scale = new(hero.Figure.ScaleOnInfoDescription);
        Play(0);
    }

    protected override void Update()
    {
        timeLeft -= Loop.Real.Delta;
        if (timeLeft <= 0)
            Play((step + 1) % routine.Length);
    }

    void Play(int next)
    {
        var (type, seconds) = routine[step = next];
        var names = DI.Need<IConfigsProvider>().GetConfig<UnitsViewConfig>().Needed().DefaultAnimationNames;
        var track = skeletonGraphic.Skeleton.Play(names[type], loop: seconds != null);
        timeLeft = seconds ?? track?.Length ?? 0;
    }
}
