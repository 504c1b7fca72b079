using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Chests;

/// <summary>A card out of a chest. Its back gives away how rare it is, and no more.</summary>
public sealed class ChestRewardItem : UIButton
{
    const float FlyTime = .4f;
    const float HalfTurnTime = .12f;

    /// <summary>What turns.</summary>
    readonly Node content = null!;
    readonly Panel cardBack = null!;
    readonly Node frontContainer = null!;
    readonly GameRewardView reward = null!;
    readonly Label title = null!;
    readonly CardProgress progress = null!;
    readonly Node newTag = null!;

    /// <summary>For cards that are more than common.</summary>
    readonly Emitter sparkles = null!;

    readonly Subject onRevealed = new();

    /// <summary>It was turned, and the player sees what it is.</summary>
    public Observable<Unit> OnRevealed => onRevealed;

    public ChestPrize Prize { get; private set; } = null!;

    /// <summary>Face up, or about to be.</summary>
    public bool IsOpened { get; private set; }

    public void SetRewardData(ChestPrize prize)
    {
        Prize = prize;
        var look = prize.Card?.Look ?? UiConfig.Current.RarityViewConfig.GetCloseRarityViewItem().Needed();
        reward.Show(prize.Look);
        reward.Prepare(Node.Parent.Needed().Scale.X);
        title.Text = reward.Title;
        progress.Show(prize.Rank);
        newTag.Active = prize.IsNew;
        cardBack.Style = Styles.Get(look.CardBack);
        Close();
    }

    /// <summary>Springs out of the chest to its place in the row.</summary>
    public void Fly(Vector2 from, Vector2 place, float delay)
    {
        Node.Active = true;
        (Node.World, Node.Scale) = (from, default);
        Node.Move(place, FlyTime).Ease(Ease.OutBack).Delay(delay).On(Loop.Real);
        Node.Grow(1, FlyTime).Delay(delay).On(Loop.Real);
    }

    public void Open(float delay = 0)
    {
        if (IsOpened)
            return;
        IsOpened = true;
        new Sequence(this)
            .Then(delay)
            .Then(content.Grow(new Vector2(0, 1.1f), HalfTurnTime).Ease(Ease.InQuad))
            .Then(Reveal)
            .Then(content.Grow(1, 2 * HalfTurnTime).Ease(Ease.OutBack))
            .On(Loop.Real);
    }

    protected override void Disabled()
    {
        base.Disabled();
        Tween.StopAll(Node);
    }

    void Close()
    {
        IsOpened = false;
        content.Scale = Vector2.One;
        (cardBack.Node.Active, frontContainer.Active) = (true, false);
    }

    void Reveal()
    {
        (cardBack.Node.Active, frontContainer.Active) = (false, true);
        Feedback.Play(Prize.Card?.Rarity == RaritySlot.Legendary ? SfxKeys.legendary : SfxKeys.cardTurns);
        if (Prize.IsNew || Prize.Card?.Rarity > RaritySlot.Common)
            sparkles.Play();
        onRevealed.OnNext();
    }
}
