using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.End;

/// <summary>What an advertisement would bring. While the player does not have it, it pops and wiggles to be noticed.</summary>
public sealed class RewardAdsItem : Component, IRewardItem
{
    const float PopDelay = .5f;

    readonly AddressableSpriteView icon = null!;
    readonly FormattedText text = new();
    readonly ShakeAnimation wiggle = null!;

    public Component ItemObject => this;

    public void Init(AddressableSprite? view, string value)
    {
        icon.SetSprite(view);
        text.FormatText(value);
    }

    public void SetState(RewardItemParamState state)
    {
        Tween.Stop(this);
        wiggle.ResetAll();
        (Node.Active, Node.Scale) = (state != RewardItemParamState.Hidden, Vector2.One);
        if (state != RewardItemParamState.NotAvailable)
            return;
        wiggle.AnimateAnticipation();
        new Sequence(this)
            .Then(PopDelay)
            .Then(Node.Grow(1.1f, .1f).Ease(Ease.OutQuart))
            .Then(Node.Grow(1, .14f).Ease(Ease.OutSine))
            .On(Loop.Real);
    }

    protected override void Disabled() => wiggle.ResetAll();
}
