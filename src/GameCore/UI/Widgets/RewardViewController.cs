using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>The picture of a reward on the framework's screens. What a reward is, only the game knows.</summary>
public abstract class RewardViewController : Component
{
    const float SwayTime = .8f;
    const float SwayAngle = 2;
    const float SwayScale = .05f;
    const int MostInTheAir = 50;

    /// <summary>What the shown reward is called, in the player's language.</summary>
    public abstract string Title { get; }

    /// <summary>Says what it is good for; null where nothing does.</summary>
    public virtual LocalizeKey? DescriptionKey => null;

    /// <param name="rewardJson">The reward as the game's own files write it.</param>
    public abstract void Inject(string rewardJson);

    /// <summary>What flies to a counter when the reward is taken; null where nothing does.</summary>
    /// <param name="isPrize">It is the one gift of a day or a spin, and so comes in more pieces.</param>
    public abstract DropItemData? GetDropItemData(bool isPrize = false);

    /// <inheritdoc cref="GetDropItemData" path="/param"/>
    public void Fly(bool isPrize = false) =>
        VNGC.Features.DropItemSystem()?.DropItem(GetDropItemData(isPrize), maxItemsAmount: MostInTheAir);

    /// <param name="isShadowActive">The reward cannot be taken now.</param>
    public virtual void UpdateView(bool isShadowActive) { }

    /// <param name="onEnd">Learns whether the view has answered the tap with a screen of its own.</param>
    public virtual void OnItemClick(Block<bool> onEnd) => onEnd(false);

    /// <summary>Lets an icon sway and breathe until it is stopped.</summary>
    protected void RunIconAnimation(Node icon)
    {
        StopIconAnimation(icon);
        new Sequence(this)
            .Then(icon.Turn(SwayAngle, SwayTime).Ease(Ease.InOutQuad))
            .With(icon.Grow(1 + SwayScale, SwayTime).Ease(Ease.InOutQuad))
            .Then(icon.Turn(-SwayAngle, 2 * SwayTime).Ease(Ease.InOutQuad))
            .With(icon.Grow(1 - SwayScale, 2 * SwayTime).Ease(Ease.InOutQuad))
            .Then(icon.Turn(0, SwayTime).Ease(Ease.InOutQuad))
            .With(icon.Grow(1, SwayTime).Ease(Ease.InOutQuad))
            .Loop()
            .On(Loop.Real);
    }

    protected void StopIconAnimation(Node icon)
    {
        Tween.Stop(this);
        (icon.Angle, icon.Scale) = (0, Vector2.One);
    }
}
