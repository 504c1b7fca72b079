using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.UI.Widgets;
using ShopConfig = Vendral.Game.UI.Shop.ShopConfig;

namespace Vendral.Game.UI.Offers;

/// <summary>The scenery behind an offer's hero. It is built anew for each showing.</summary>
public abstract class OfferAlertBackgroundController : Component
{
    public abstract void SetViewRewards(IReadOnlyList<BaseReward> rewards);
}

/// <summary>Heaps of the offer's currencies pop up one after another, in front of a wheel of light.</summary>
public sealed class StandartBackgroundController : OfferAlertBackgroundController
{
    const float Step = .2f;

    readonly AddressableSpriteView[] heaps = [];

    /// <summary>One for each heap.</summary>
    readonly Emitter[] sparkles = [];
    readonly Node shapeImage = null!;

    public override void SetViewRewards(IReadOnlyList<BaseReward> rewards)
    {
        var money = rewards.OfType<CurrencyReward>().ToList();
        foreach (var (i, heap) in heaps.Index())
        {
            heap.Node.Active = i < money.Count;
            if (i >= money.Count)
                continue;
            heap.SetSprite(ShopConfig.Looks.GetIcon(money[i]) ?? RewardLook.Of(money[i]).Icon);
            heap.Node.Scale = default;
            heap.Node.Grow(1, Step * (i + 2)).Ease(Ease.OutBack).OnEnd(sparkles[i].Play);
        }
        shapeImage.Scale = default;
        shapeImage.Grow(1, Step * (heaps.Length + 1));
    }
}

/// <summary>Sparks circle the hero, evenly spread on an ellipse.</summary>
public sealed class FireMageBackgroundController : OfferAlertBackgroundController
{
    readonly Node[] particlesToMove = [];

    /// <summary>Radians a second.</summary>
    readonly float speed = 1;
    readonly float radiusX = 100;
    readonly float radiusY = 40;
    float time;

    public override void SetViewRewards(IReadOnlyList<BaseReward> rewards) { }

    protected override void Update()
    {
        time += Loop.Real.Delta;
        for (var i = 0; i < particlesToMove.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(time * speed + MathF.Tau * i / particlesToMove.Length);
            particlesToMove[i].Place = new(cos * radiusX, sin * radiusY);
        }
    }
}
