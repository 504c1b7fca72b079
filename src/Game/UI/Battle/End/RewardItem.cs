using Vendral.Game.Data;
using Vendral.Game.UI.Battle.Rewards;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Battle.End;

public enum RewardItemType
{
    Soft = 0,
    Hard = 1,
    Keys = 2,
    Chest = 3,
    Ads = 4,
}

/// <summary>A reward on a card. A tap on a currency tells what it is good for.</summary>
public sealed class RewardItem : Component, IRewardItem
{
    const float PopTime = .3f;
    const float CountTime = .7f;

    /// <summary>What the screen that explains a reward is told.</summary>
    public sealed record RewardViewData(
        string Name,
        string Description,
        AddressableSprite? Icon,
        CurrencyType CurrencyType,
        string Amount
    );

    readonly UIButton button = null!;
    readonly Fade canvasGroup = null!;
    readonly GameRewardView reward = null!;

    /// <summary>The sign that it can be tapped.</summary>
    readonly Node info = null!;
    readonly RewardItemViewParam[] viewParams = [];
    readonly LazyInject<IRouter> router = new();
    RewardViewData viewData = new("", "", null, CurrencyType.None, "");
    RewardLook? look;
    RewardItemType itemType;
    double amount;

    public Component ItemObject => this;

    /// <summary>It is what an advertisement adds.</summary>
    public bool IsAds { get; set; }

    public static string Write(double amount) => AmountUtils.ToPrettyString(Math.Round(amount, 2));

    public void InitCurrency(CurrencyType currency, double amount)
    {
        var type = currency switch
        {
            CurrencyType.Keys => RewardItemType.Keys,
            CurrencyType.Hard => RewardItemType.Hard,
            _ => RewardItemType.Soft,
        };
        InitView(type, currency);
        look = RewardLook.Of(currency, amount);
        Init(look.Icon, Write(this.amount = amount));
    }

    public void InitChest(int tier)
    {
        InitView(RewardItemType.Chest, CurrencyType.None);
        look = RewardLook.Of(new ChestReward(tier));
        Init(look.Icon, look.Name);
    }

    /// <summary>Shows another icon, or another value, on the card that it has.</summary>
    public void Init(AddressableSprite? view, string value)
    {
        viewData = viewData with { Icon = view ?? viewData.Icon, Amount = value };
        reward.Show(look.Needed() with { Icon = viewData.Icon, Amount = value });
    }

    public void SetState(RewardItemParamState state) => Node.Active = state != RewardItemParamState.Hidden;

    /// <summary>Takes its place at once; after a while it pops up there with its sound, and counts up from nothing.</summary>
    public void Reveal(float delay)
    {
        SetState(RewardItemParamState.Available);
        var sound = itemType == RewardItemType.Chest ? SfxKeys.chestRattles : SfxKeys.Of(viewData.CurrencyType);
        canvasGroup.PopIn(PopTime, delay).OnStart(() => Feedback.Play(sound));
        if (itemType != RewardItemType.Chest)
            Tween.To(this, () => 0, ShowShare, 1, CountTime).Delay(delay).On(Loop.Real);

        void ShowShare(float share) => reward.Amount = Write(Math.Min(amount, Math.Ceiling(amount * share)));
    }

    protected override void Created() => Own(button.OnClick.Subscribe(OnClicked));

    void InitView(RewardItemType type, CurrencyType currency)
    {
        itemType = type;
        viewData = viewData with { CurrencyType = currency };
        // a chest explains nothing, so neither clicks nor keys reach it
        info.Active = button.Interactable = type != RewardItemType.Chest;
        if (Array.Find(viewParams, p => p.Type == type) is not { } words)
            return;
        viewData = viewData with { Name = words.NameKey, Description = words.DescKey };
    }

    void OnClicked() =>
        router.Value.GoTo(RoutKeys.Battle.rewardInfo, routArgs: (RoutArgKeys.Battle.RewardInfo.viewData, viewData));
}

/// <summary>The words of one kind of reward.</summary>
public sealed class RewardItemViewParam
{
    public RewardItemType Type { get; init; }
    public LocalizeKey NameKey { get; init; } = new();
    public LocalizeKey DescKey { get; init; } = new();
}
