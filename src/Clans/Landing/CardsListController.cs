/*
 * Keeps two arrows in step with a row of cards. LateUpdate looks in each frame for marked cards
 * wholly outside the view and leaves the nearest on either side in two fields. A click reads its
 * field at that moment and slides the row there.
 */
namespace Vendral.Clans.Landing;

/// <summary>A row of cards that is pulled sideways. Arrows lead to the nearest marked ones that are out of sight.</summary>
public sealed class CardsListController : Component
{
    const float MoveTime = .2f;

    readonly Button movePrevButton = null!;
    readonly Button moveNextButton = null!;
    readonly Scroll scroll = null!;
    readonly Row contentGroup = null!;
    Node? previous;
    Node? next;

    Node Content => contentGroup.Node;

    public void UpdateCards()
    {
        foreach (var card in Content.Below<BaseCard>(inactive: true).ToList())
            card.CheckForUpdates();
    }

    protected override void Started()
    {
        movePrevButton.Clicked += () => MoveTo(previous);
        moveNextButton.Clicked += () => MoveTo(next);
        UpdateCards();
    }

    protected override void LateUpdate()
    {
        (previous, next) = (null, null);
        var view = scroll.Node.WorldRect;
        foreach (var card in Content.Children)
        {
            if (!card.Active || card.Get<BaseCard>() is not { Mark.MarkActive: true })
                continue;
            // Children are taken to lie from left to right. Overwriting keeps the last card before
            // the view, ??= the first one behind it, so both are the nearest.
            if (card.WorldRect.Right < view.Left)
                previous = card;
            else if (card.WorldRect.Left > view.Right)
                next ??= card;
        }
        (movePrevButton.Node.Active, moveNextButton.Node.Active) = (previous != null, next != null);
    }

    /// <summary>Until it stands at the left end, as far as the row reaches.</summary>
    void MoveTo(Node? card)
    {
        if (card == null)
            return;
        var left = Content.ToLocal(card.WorldRect.Low).X - Content.Rect.Left;
        // With a view of 300, a row of 1000 and a gap of 10, a card at 400 gives 5 - 400 = -395.
        // One at 900 would give -895 and is held at 300 - 1000 = -700, where the row ends. A row
        // shorter than the view stays at 0.
        var x = Math.Min(0, Math.Max(contentGroup.Gap / 2 - left, scroll.Node.Size.X - Content.Size.X));
        // An earlier slide or the scroll's own motion would otherwise pull at the same position.
        Tween.Stop(Content);
        scroll.Stop();
        Content.MoveX(x, MoveTime).Ease(Ease.InOutQuad).On(Loop.Real);
    }
}
