using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections;

/// <summary>A card with what the player has made of it: its rank, cards towards the next, and a sign when it can rise.</summary>
public abstract class CollectionItem : Component
{
    const float PulseTime = 2;
    const float PulseScale = 1.2f;
    const float FaintShine = .3f;

    readonly UIButton button = null!;
    readonly CardView card = null!;
    readonly CardProgress progress = null!;
    readonly Node lockIcon = null!;

    /// <summary>The one that will bring the card.</summary>
    readonly Label act = null!;

    /// <summary>How often the team holds it, of how often it may.</summary>
    readonly Panel places = null!;
    readonly Label placesText = null!;

    /// <summary>Seen while it can rise.</summary>
    readonly Panel shine = null!;
    readonly Node upgradeTierIcon = null!;

    public HeroCard Card { get; private set; } = null!;
    public string Key => Card.Key;
    public abstract ICardCollection Collection { get; }

    /// <summary>Null while the player does not own it.</summary>
    public CardRank? Rank => Collection.GetRank(Key);
    public bool IsAvailable => Rank != null;

    /// <summary>The team holds it as often as it may.</summary>
    public bool IsSelected { get; private set; }

    /// <summary>The team could take it.</summary>
    public bool CanJoin => IsAvailable && !IsSelected;

    /// <summary>The player may drag it to a place of the team.</summary>
    public virtual bool CanBeDragged => CanJoin;

    public UIButton Button => button;
    public Observable<CollectionItem> OnClicked => button.OnClick.Select(_ => this);

    /// <param name="isSlot">It lies in the team, where a mark that says so tells nothing.</param>
    public void Init(HeroCard heroCard, bool isSlot = false)
    {
        if (Card == null)
        {
            Own(Collection.OnCountUpdated.Subscribe(_ => UpdateView()));
            Own(DI.Need<MetaCurrencyManager>().OnCurrencyUpdated.Subscribe(_ => UpdateView()));
        }
        Card = heroCard;
        var (now, most) = Collection.GetPlaces(Key);
        IsSelected = !isSlot && now >= most;
        places.Node.Active = !isSlot && now > 0;
        places.Style = Styles.Get(IsSelected ? "badge.green" : "badge.calm");
        placesText.Text = $"{now}/{most}";
        card.Show(heroCard, IsAvailable);
        UpdateView();
    }

    /// <summary>Leads to the card's own screen.</summary>
    public abstract void OpenInfo(IRouter router);

    /// <summary>Writes on a button what the next rank takes, or hides it where "Info" says all.</summary>
    /// <param name="isOnlyForShort">Where nothing lacks, "Info" does.</param>
    public abstract void ShowUpgrade(PriceTag tag, bool isOnlyForShort);

    /// <summary>Buys the next rank.</summary>
    public abstract Task<bool> Rise(Node tapped);

    /// <param name="rank">Null for a card that the player does not own.</param>
    protected abstract void ShowRank(int? rank);

    void UpdateView()
    {
        var rank = Rank;
        lockIcon.Active = rank == null;
        var toCome = Collection.GetActToCome(Key);
        act.Node.Active = toCome != null;
        act.Localize("HUB_ACT", data: $"{toCome}");
        shine.Node.Active = upgradeTierIcon.Active = Collection.CanRise(Key);
        ShowRank(rank?.Value);
        progress.Show(rank);
        Tween.Stop(this);
        if (upgradeTierIcon.Active)
            Tween.To(this, () => 0, Pulse, 1, PulseTime).Ease(Ease.Linear).Loop(-1, Loops.Back).On(Loop.Real);
    }

    void Pulse(float share)
    {
        shine.Colour = shine.Colour with { A = float.Lerp(FaintShine, 1, share) };
        upgradeTierIcon.Scale = new(float.Lerp(1, PulseScale, share));
    }
}
