/*
 * Writes an icon and an amount into a small reward view; a null sprite leaves the icon untouched,
 * and of the states only Hidden switches the node off, while the others all switch it on.
 */
using Vendral.Game.UI.Battle.Rewards;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Quests;

/// <summary>An icon over an amount, narrow enough for several in a row.</summary>
public sealed class QuestRewardItem : Component, IRewardItem
{
    readonly AddressableSpriteView icon = null!;
    readonly Label amount = null!;

    public Component ItemObject => this;

    public void Init(AddressableSprite? view, string value)
    {
        if (view != null)
            icon.SetSprite(view);
        amount.Text = value;
    }

    public void SetState(RewardItemParamState state) => Node.Active = state != RewardItemParamState.Hidden;
}
