using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Currency;
using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Labs;

/// <summary>The row of one lab. A tap only asks the lab's entity; the lab pays in the next pass.</summary>
public sealed class LabItem : Component
{
    enum Look
    {
        Available,
        NotAvailableByPrice,
        MaxLevel,

        /// <summary>All places for learning are taken.</summary>
        MaxLearnSlot,

        /// <summary>A subscription would give one more.</summary>
        LimitLearnPro,
        Learning,
    }

    readonly LabFlask flask = null!;
    readonly UpgradePropertyIconItem propertyIconItem = null!;
    readonly Label nameText = null!;
    readonly Label descriptionText = null!;
    readonly Label currentValText = null!;
    readonly Node arrowNext = null!;
    readonly Label nextValText = null!;
    readonly Label timerText = null!;
    readonly Node timerRoot = null!;
    readonly UpgradePropertyButton payButton = null!;
    readonly PriceTag finishButton = null!;
    readonly UIButton proButton = null!;
    readonly Node maxSlotLearnRoot = null!;
    readonly Style evenStyle = null!;
    readonly Style notEvenStyle = null!;
    readonly LazyInject<Purchases> purchases = new();
    readonly LazyInject<IRouter> router = new();
    readonly CompositeDisposable disp = [];
    Entity entity;

    /// <summary>It is written anew only when one of these has changed, or the wallet.</summary>
    (Look Look, int? Level, long TimeLeft) shown;

    public ILabValuesViewModel Model { get; private set; } = null!;
    public bool IsLearnState => shown.Look == Look.Learning;

    Price Fee => new(Model.CurrencyTypeNext ?? CurrencyType.Soft, Model.PriceNextLevel ?? 0);
    Price Acceleration => new(Model.PriceAccelerationType ?? CurrencyType.Soft, Model.PriceAcceleration);

    Look PresentLook =>
        Model switch
        {
            { IsMaxLevel: true } => Look.MaxLevel,
            { IsLearn: true } => Look.Learning,
            { IsPaySubToLearn: true } => Look.LimitLearnPro,
            { IsLockedNextLearnDefault: true, IsLockedNextLearnBySub: true } => Look.MaxLearnSlot,
            { IsAvailableUpgrade: true } => Look.Available,
            _ => Look.NotAvailableByPrice,
        };

    /// <summary>What the present look shows in any case.</summary>
    Node LookRoot =>
        shown.Look switch
        {
            Look.Learning => timerRoot,
            Look.LimitLearnPro => proButton.Node,
            Look.MaxLearnSlot => maxSlotLearnRoot,
            _ => payButton.Node,
        };

    /// <summary>Once for each lab that the row stands for.</summary>
    public void Init(ILabValuesViewModel model, Entity entity)
    {
        disp.Clear();
        (Model, this.entity) = (model, entity);
        Node.Name = entity.Get<LabContainer>().Id;
        nameText.Localize(model.NameKey);
        descriptionText.Localize(model.DescriptionKey);
        propertyIconItem.SetIcon(model.Icon);
        OnTap(payButton, () => AskToPay<LabPay>(Fee, payButton).Forget());
        OnTap(finishButton, () => AskToPay<LabPayAcceleration>(Acceleration, finishButton).Forget());
        OnTap(proButton, () => router.Value.OpenShop(ScrollTarget.Subscription));
        purchases.Value.OnChanged.Subscribe(_ => ShowPrices()).AddTo(disp);
        shown = (PresentLook, model.CurrentLevel, model.TimeLeft);
        Show();

        void OnTap(UIButton button, Action act) =>
            button.OnClick.Where(_ => !Checkout.IsDoubleClick(typeof(LabItem))).Subscribe(_ => act()).AddTo(disp);
    }

    /// <summary>Answers whether it has begun or ceased to learn.</summary>
    public bool MainUpdate()
    {
        var (before, wasLearning) = (shown, IsLearnState);
        shown = (PresentLook, Model.CurrentLevel, Model.TimeLeft);
        if (shown == before && LookRoot.Active)
            return false;
        if (shown == before)
            DebugUtils.WarningMsg(
                this,
                IsLearnState
                    ? $"Warning gameObject is not active. State {shown.Look}"
                    : $"BaseNotLearnState: False {shown.Look} {LookRoot}"
            );
        Show();
        if (wasLearning == IsLearnState)
            return false;
        if (Node.ActiveInTree)
        {
            Feedback.Play(wasLearning ? SfxKeys.levelUp : SfxKeys.coin);
            Feedback.Bounce(flask.Node);
        }
        return true;
    }

    protected override void Created() => Own(disp);

    public void UpdateSorting(int index)
    {
        Node.Index = index;
        Node.Need<Panel>().Style = index % 2 == 0 ? evenStyle : notEvenStyle;
    }

    void Show()
    {
        var look = shown.Look;
        propertyIconItem.SetTextLevel($"{(shown.Level ?? -1) + 1}");
        currentValText.Text = Model.CurrentValue;
        nextValText.Text = Model.NextValue;
        arrowNext.Active = look != Look.MaxLevel;
        timerRoot.Active = look != Look.MaxLevel && Model.TimeUpgradeNext != null;
        timerText.Text = IsLearnState
            ? LabTimes.Remaining(shown.TimeLeft)
            : LabTimes.Whole((long)(Model.TimeUpgradeNext ?? 0));
        flask.Show(
            look == Look.MaxLevel ? 1
                : IsLearnState ? 1 - Model.ProgressNext
                : 0,
            IsLearnState
        );
        payButton.Node.Active = look is Look.Available or Look.NotAvailableByPrice or Look.MaxLevel;
        proButton.Node.Active = look == Look.LimitLearnPro;
        maxSlotLearnRoot.Active = look == Look.MaxLearnSlot;
        ShowPrices();
    }

    void ShowPrices()
    {
        finishButton.Show(IsLearnState && Model.IsAvailableAcceleration ? Acceleration : null);
        if (shown.Look == Look.MaxLevel)
        {
            payButton.SetMaxLevelState();
            return;
        }
        payButton.SetPrice(Fee);
        payButton.SetActive(Model.IsAvailableUpgrade);
    }

    async Task AskToPay<TOffer>(Price price, UIButton tapped)
        where TOffer : struct
    {
        // its time may run out while the player thinks
        if (!entity.Has<TOffer>() || !await Checkout.IsWanted(price, tapped.Node) || !entity.Has<TOffer>())
            return;
        if (!purchases.Value.CanPay(price))
        {
            router.Value.OfferCurrency(price, tapped.Node);
            return;
        }
        // rows change places, so the second click of a double one may fall on the price of another lab; and this one pays
        // only in the next pass
        LastPurchase.Current.Note(typeof(LabItem));
        entity.Tag<TryLabPayTag>();
    }
}
