using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Currency;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using RewardType = Vendral.Game.UI.Battle.Rewards.BattleTempRewardConfig.RewardType;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>Shows for a while what the player now has of that which he picked up. Found in the root "core".</summary>
public sealed class RewardPanel : Component, IDisposable
{
    readonly ContainerReward rowTemplate = null!;
    readonly LazyInject<CamerasController> cameraManager = new();
    readonly Dictionary<RewardType, ContainerReward> rows = [];
    readonly CompositeDisposable disp = [];
    BattleTempRewardConfig viewConfig = null!;
    BaseCurrencyManager[] wallets = [];

    /// <summary>For each battle. A currency is read from the first wallet that has it.</summary>
    public void Init(
        BattleManager battleManager,
        BattleTempRewardConfig viewConfig,
        params BaseCurrencyManager[] wallets
    )
    {
        (this.viewConfig, this.wallets) = (viewConfig, wallets);
        battleManager.OnEndBattle.Subscribe(Dispose).AddTo(disp);
        DI.Add(this, "core");
        foreach (var type in Enum.GetValues<RewardType>().Where(viewConfig.IsSpecialView))
        {
            var row = rows[type] = rowTemplate.Node.Copy(Node).Need<ContainerReward>();
            row.Init(viewConfig, type);
        }
    }

    /// <summary>For a gain that is in its wallet already.</summary>
    /// <param name="position">Where it was made, in the world.</param>
    public void StartView(RewardType type, float amount, Vector2 position)
    {
        if (rows.TryGetValue(type, out var row))
        {
            var currency = type.ConvertCurrency();
            double now = Array.Find(wallets, w => w.HasCurrency(currency))?.GetCurrency(currency) ?? amount;
            row.Count(now - amount, now);
        }
        // iron has its counter on the button that spends it
        else if (type != RewardType.currencyBattle)
            return;
        viewConfig.SpawnDropRewards(type, cameraManager.Value.WorldToScreenPoint(position));
    }

    public void Dispose()
    {
        disp.Clear();
        foreach (var row in rows.Values)
        {
            row.Release(viewConfig);
            row.Node.Destroy();
        }
        rows.Clear();
    }
}

/// <summary>One row: it slides in, waits, counts, waits and is gone, all in the battle's time.</summary>
public sealed class ContainerReward : Component
{
    const float AnimationDuration = 1;

    /// <summary>Carries the view from the start position to the end position.</summary>
    readonly Node slide = null!;
    readonly Node startPosition = null!;
    readonly Node endPosition = null!;
    readonly Fade canvasGroup = null!;
    readonly DropItemReceiver receiver = null!;
    IRewardItem? view;
    double currentValue;

    public void Init(BattleTempRewardConfig viewConfig, RewardType type)
    {
        receiver.DropTag = DropSystemTags.Of(type.ConvertCurrency());
        view = viewConfig.GetSpecInstance(type, slide);
        view?.Init(viewConfig.GetSprite(type), "");
    }

    /// <summary>While it is seen it goes on from where it stands.</summary>
    public void Count(double from, double to)
    {
        Tween.Stop(this);
        if (canvasGroup.Alpha == 0)
        {
            Show(from);
            (canvasGroup.Alpha, slide.Place) = (1, startPosition.Place);
            slide.Move(endPosition.Place, AnimationDuration / 2);
        }
        var start = currentValue;
        new Sequence(this)
            .Then(AnimationDuration)
            .Then(Tween.To(this, () => 0, share => Show(start + (to - start) * share), 1, AnimationDuration))
            .Then(AnimationDuration)
            .Then(() => canvasGroup.Alpha = 0);
    }

    public void Release(BattleTempRewardConfig viewConfig)
    {
        if (view != null)
            viewConfig.ReleaseSpec(view);
    }

    void Show(double value) => view?.Init(null, AmountUtils.ToPrettyString(Math.Round(currentValue = value)));
}
