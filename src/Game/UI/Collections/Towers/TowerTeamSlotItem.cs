using R3;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Collections.Towers;

/// <summary>One watch post: with a figure and its stars, free, or locked.</summary>
public sealed class TowerTeamSlotItem : Component
{
    readonly UIButton button = null!;
    readonly Node filled = null!;
    readonly SkeletonView figure = null!;
    readonly TierContainer tierContainer = null!;
    readonly Node upgradeTierIcon = null!;
    readonly Node free = null!;
    readonly Node locked = null!;
    readonly PriceTag unlockButton = null!;

    /// <summary>Leads to where one becomes a patron.</summary>
    readonly UIButton proButton = null!;
    readonly ShakeAnimation shakeAnimation = null!;

    public SlotSaveData Slot { get; private set; } = null!;

    /// <summary>Null while nobody stands here.</summary>
    public HeroCard? Card { get; private set; }
    public Observable<Unit> OnClicked => button.OnClick.Where(_ => !locked.Active);

    public void Init(SlotSaveData slot, IRouter router, Action onUnlocked)
    {
        var (posts, towers) = (DI.Need<WatchPosts>(), DI.Need<BuildingsManager>());
        (Slot, Card) = (slot, posts.IsManned(slot) ? HeroCard.Find(slot.Key) : null);
        (filled.Active, locked.Active) = (Card != null, posts.IsLocked(slot));
        free.Active = !filled.Active && !locked.Active;
        Card?.Dress(figure);
        figure.Auto = Loop.Real;
        Own(
            towers
                .OnUpdateBuilding.Where(risen => risen == slot.Key)
                .Prepend(slot.Key)
                .Subscribe(key =>
                {
                    tierContainer.SetTier(towers.GetRank(key)?.Value ?? 0);
                    upgradeTierIcon.Active = towers.CanRise(key);
                })
        );
        proButton.Node.Active = posts.IsForPatrons(slot);
        Own(proButton.OnClick.Subscribe(_ => router.OpenShop(ScrollTarget.Subscription)));
        Own(
            DI.Need<Purchases>()
                .OnChanged.Prepend(Unit.Default)
                .Subscribe(_ => unlockButton.Show(posts.NewSlot(slot)?.Price))
        );
        Own(unlockButton.OnClick.Subscribe(_ => Unlock().Forget()));

        async Task Unlock()
        {
            if (await Checkout.Buy(posts.NewSlot(slot), unlockButton.Node))
                onUnlocked();
        }
    }

    /// <summary>A locked post keeps still.</summary>
    public void Shake(bool isOn)
    {
        if (isOn && !locked.Active)
            shakeAnimation.AnimateAnticipation();
        else
            shakeAnimation.ResetAll();
    }
}
