using System.Globalization;
using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using RewardType = Vendral.Game.UI.Battle.Rewards.BattleTempRewardConfig.RewardType;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>Lets each gain rise as a label from where it was made. Found in the root "core".</summary>
public sealed class UnitsRewardContainer : Component, IUnitsRewardContainer, IDisposable
{
    /// <summary>Seconds of the battle between two labels that wait in line.</summary>
    const float TimeNext = 1;

    /// <summary>Labels at once; the totals at the side count what further ones would say.</summary>
    const int MostShown = 14;

    readonly UnitRewardItem labelTemplate = null!;
    readonly LazyInject<CamerasController> cameraManager = new();
    readonly List<UnitRewardItem> spawnItems = [];
    readonly Queue<Action> orders = [];
    readonly CompositeDisposable disp = [];
    readonly Pool<UnitRewardItem> containerPool;
    BattleTempRewardConfig config = null!;
    UnitPropertiesConfig propertiesConfig = null!;
    float orderTime;

    public UnitsRewardContainer() => containerPool = new(() => labelTemplate.Node.Copy(Node).Need<UnitRewardItem>());

    /// <summary>For each battle.</summary>
    public void Init(BattleTempRewardConfig config, BattleManager battleManager, UnitPropertiesConfig propertiesConfig)
    {
        (this.config, this.propertiesConfig, orderTime) = (config, propertiesConfig, TimeNext);
        battleManager.OnEndBattle.Subscribe(Clear).AddTo(disp);
        DI.Add<IUnitsRewardContainer>(this, "core");
    }

    /// <summary>Nothing is said of an amount of nothing.</summary>
    public void CreateInfoItem(IReadOnlyList<(CurrencyType Type, float Amount)> rewards, Vector2 position, bool isOrder)
    {
        var rows = new List<UnitRewardItem.Line>();
        foreach (var (currency, amount) in rewards)
            if (amount > 0)
                rows.Add(new(currency.ConvertCurrency(), config.GetSprite(currency.ConvertCurrency()), Write(amount)));
        Show(rows, position, isOrder);
    }

    public void CreatePropReward(UnitPropertyKey key, Vector2 position, bool isOrder)
    {
        if (propertiesConfig.GetProperty(key) is { } property)
            Show([new(RewardType.propLuck, property.Icon, "+1")], position, isOrder);
    }

    public void Dispose()
    {
        disp.Clear();
        Clear();
    }

    protected override void Update()
    {
        if (orders.Count == 0 || (orderTime -= Loop.Scaled.Delta) > 0)
            return;
        orderTime = TimeNext;
        orders.Dequeue()();
    }

    static string Write(float amount) =>
        Math.Round(amount, 2) is var rounded && amount < 1000
            ? string.Create(CultureInfo.InvariantCulture, $"+{rounded}")
            : $"+{AmountUtils.ToPrettyString(rounded)}";

    void Show(List<UnitRewardItem.Line> rows, Vector2 position, bool isOrder)
    {
        if (rows.Count == 0)
            return;
        if (isOrder)
        {
            orders.Enqueue(() => Show(rows, position, false));
            return;
        }
        if (spawnItems.Count == MostShown)
            return;
        var label = containerPool.Take();
        spawnItems.Add(label);
        label.StartView(config, rows, cameraManager.Value.WorldToScreenPoint(position)).OnEnd(() => Return(label));
    }

    void Return(UnitRewardItem label)
    {
        label.Release(config);
        spawnItems.Remove(label);
        containerPool.Give(label);
    }

    void Clear()
    {
        while (spawnItems.Count > 0)
            Return(spawnItems[^1]);
        orders.Clear();
    }
}

/// <summary>One label, with a row for each reward. It rises and fades in the battle's time.</summary>
public sealed class UnitRewardItem : Component
{
    const float AnimationDuration = 2.4f;
    const float AnimationYEnd = 25;

    public readonly record struct Line(RewardType Type, AddressableSprite? Icon, string Text);

    /// <summary>Holds the rows.</summary>
    readonly Node rect = null!;
    readonly Fade canvasGroup = null!;
    readonly List<IRewardItem> items = [];

    /// <param name="place">On the screen.</param>
    public Tween StartView(BattleTempRewardConfig viewConfig, List<Line> rows, Vector2 place)
    {
        foreach (var (type, icon, text) in rows)
        {
            if (viewConfig.GetInstance(type, rect) is not { } item)
                continue;
            item.Init(icon, text);
            items.Add(item);
        }
        (Node.Active, Node.World, canvasGroup.Alpha) = (true, place, 1);
        return new Sequence(this)
            .Then(Node.MoveY(Node.Place.Y + AnimationYEnd, AnimationDuration))
            .With(Tween.To(this, () => 1, a => canvasGroup.Alpha = a, 0, AnimationDuration).Ease(Ease.InQuint));
    }

    public void Release(BattleTempRewardConfig viewConfig)
    {
        Tween.Stop(this);
        foreach (var item in items)
            viewConfig.Release(item);
        items.Clear();
        Node.Active = false;
    }
}
