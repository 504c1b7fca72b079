using R3;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Chests;

/// <summary>The cards of one chest in a row, face down until the player turns them: one by one, or all at once.</summary>
public sealed class ChestRewardsContainer : Component
{
    const float LargestScale = 1.35f;

    /// <summary>Between two cards that leave the chest, or are turned together.</summary>
    const float Stagger = .12f;

    /// <summary>A new hero comes up from so far below the stage.</summary>
    const float Below = 160;
    const float StepTime = .4f;

    readonly UIButton openAllCardsButton = null!;

    /// <summary>All that lies behind the cards does what the button does.</summary>
    readonly UIButton stageButton = null!;
    readonly Node container = null!;
    readonly Node cardTemplate = null!;

    /// <summary>
    /// New heroes step up beside the chest, one after the other, and take a bow. Where more join than there are places,
    /// the last ones take those of the first.
    /// </summary>
    readonly Performer[] newcomers = [];
    int joined;

    readonly Subject onCompleted = new();

    /// <summary>Kept from chest to chest; the first ones are in use.</summary>
    readonly List<ChestRewardItem> cards = [];
    int dealt;
    bool isLast;

    /// <summary>The player has seen them all and wants to go on.</summary>
    public Observable<Unit> OnCompleted => onCompleted;
    public IEnumerable<ChestRewardItem> RewardItems => cards.Where(c => c.Node.Active);

    public void Init(CompositeDisposable disp) =>
        openAllCardsButton.OnClick.Merge(stageButton.OnClick).Subscribe(_ => OpenAll()).AddTo(disp);

    /// <param name="from">The mouth of the chest, in virtual pixels.</param>
    /// <param name="isLast">No chest follows.</param>
    public void Deal(IReadOnlyList<ChestPrize> prizes, Vector2 from, bool isLast)
    {
        (dealt, this.isLast) = (prizes.Count, isLast);
        while (cards.Count < prizes.Count)
            AddRewardItem();
        var width = cardTemplate.Size.X;
        FitCards();
        for (var i = 0; i < prizes.Count; i++)
        {
            cards[i].SetRewardData(prizes[i]);
            cards[i].Fly(from, new((i - (prizes.Count - 1) / 2f) * width, 0), i * Stagger);
        }
        stageButton.Node.Active = openAllCardsButton.Node.Active = true;
        UpdateButton();
    }

    /// <summary>False when there is nothing that flies.</summary>
    public bool StartDropItemCurrencies(ChestPurse purse)
    {
        stageButton.Node.Active = openAllCardsButton.Node.Active = false;
        // what only an earlier chest held has no card any more
        foreach (var type in purse.Gained)
            purse.Receive(type, (RewardItems.FirstOrDefault(c => c.Prize.Currency == type)?.Node ?? container).World);
        return purse.Gained.Any();
    }

    public void Clear()
    {
        joined = 0;
        Array.ForEach(newcomers, newcomer => newcomer.Node.Active = false);
        stageButton.Node.Active = openAllCardsButton.Node.Active = false;
        cards.ForEach(card => card.Node.Active = false);
    }

    protected override void Enabled() => Screen.Reshaped += FitCards;

    protected override void Disabled() => Screen.Reshaped -= FitCards;

    /// <summary>All of them lie on the screen.</summary>
    void FitCards() =>
        container.Scale = new(Math.Min(LargestScale, Node.Size.X / (cardTemplate.Size.X * Math.Max(1, dealt))));

    void AddRewardItem()
    {
        var card = cardTemplate.Copy(container).Need<ChestRewardItem>();
        card.Own(
            card.OnClick.Subscribe(_ =>
            {
                card.Open();
                UpdateButton();
            })
        );
        card.Own(card.OnRevealed.Where(_ => card.Prize.IsNew).Subscribe(_ => Introduce(card.Prize.Card.Needed())));
        cards.Add(card);
    }

    void Introduce(HeroCard hero)
    {
        var newcomer = newcomers[joined++ % newcomers.Length];
        newcomer.Show(hero.Figure.Figure);
        newcomer.Act();
        Tween.Stop(newcomer.Node, complete: true);
        newcomer.Node.Move(newcomer.Node.Place, StepTime).Ease(Ease.OutBack).On(Loop.Real);
        newcomer.Node.Place -= new Vector2(0, Below);
    }

    void OpenAll()
    {
        var closed = RewardItems.Where(c => !c.IsOpened).ToList();
        if (closed.Count == 0)
        {
            onCompleted.OnNext();
            return;
        }
        for (var i = 0; i < closed.Count; i++)
            closed[i].Open(i * Stagger);
        UpdateButton();
    }

    void UpdateButton() =>
        openAllCardsButton
            .Node.Below<Label>(inactive: true)
            .First()
            .Localize(
                RewardItems.Any(c => !c.IsOpened) ? "CHEST_TURN_ALL"
                : isLast ? "CHEST_COLLECT"
                : "CHEST_NEXT"
            );
}
