using System.Globalization;
using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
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

    /// <summary>Where a label may begin, from the place of the gain; the best one first.</summary>
    static readonly Vector2[] spots =
    [
        .. from y in (int[])[0, 1, 2, 3, -1, -2, -3]
        from x in (int[])[0, 1, -1, 2, -2]
        orderby Math.Abs(y) + 1.2f * Math.Abs(x)
        select new Vector2(19 * x, 22 + 14 * y),
    ];

    readonly UnitRewardItem labelTemplate = null!;
    readonly Queue<Action> orders = [];
    readonly CompositeDisposable disp = [];
    readonly Pool<UnitRewardItem> containerPool;
    BattleTempRewardConfig config = null!;
    UnitPropertiesConfig propertiesConfig = null!;
    FieldSpace? space;
    float orderTime;

    public UnitsRewardContainer() => containerPool = new(() => labelTemplate.Node.Copy(Node).Need<UnitRewardItem>());

    /// <summary>For each battle.</summary>
    public void Init(
        BattleTempRewardConfig config,
        BattleManager battleManager,
        UnitPropertiesConfig propertiesConfig,
        FieldSpace space
    )
    {
        (this.config, this.propertiesConfig, this.space, orderTime) = (config, propertiesConfig, space, TimeNext);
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
        if (space is not { Labels.Count: < MostShown })
            return;
        var label = containerPool.Take();
        var start = FindRoom(space, space.ToLocal(position), UnitRewardItem.SizeOf(rows));
        space.Labels.Add(label);
        label.StartView(config, rows, start).OnEnd(() => Return(label));
    }

    /// <summary>Where all is taken, it rather crosses a bar than something that is written.</summary>
    static Vector2 FindRoom(FieldSpace space, Vector2 near, Vector2 size) =>
        near
        + spots.MinBy(spot =>
            UnitRewardItem.Way(near + spot, size) is var way && space.HasLabel(way) ? 3
            : space.HasNumber(way) ? 2
            : space.HasBar(way) ? 1
            : 0
        );

    void Return(UnitRewardItem label)
    {
        label.Release(config);
        space?.Labels.Remove(label);
        containerPool.Give(label);
    }

    void Clear()
    {
        while (space?.Labels is [.., var last])
            Return(last);
        orders.Clear();
    }
}

/// <summary>One label, with a row for each reward. It rises and fades in the battle's time.</summary>
public sealed class UnitRewardItem : Component, IRising
{
    const float AnimationDuration = 2.4f;
    const float AnimationYEnd = 25;
    const float RowHeight = 14;
    const float LetterWidth = 6.5f;

    public readonly record struct Line(RewardType Type, AddressableSprite? Icon, string Text);

    /// <summary>Holds the rows.</summary>
    readonly Node rect = null!;
    readonly Fade canvasGroup = null!;
    readonly List<IRewardItem> items = [];
    Rect way;

    public Rect Ahead => Rect.Between(way.Low with { Y = Node.Position.Y }, way.High);

    /// <summary>Reckoned, since a label is laid out only after it has its place.</summary>
    public static Vector2 SizeOf(List<Line> rows) =>
        new(RowHeight + 1 + LetterWidth * rows.Max(row => row.Text.Length), RowHeight * rows.Count);

    /// <summary>All that one of such a size covers on its way up.</summary>
    public static Rect Way(Vector2 from, Vector2 size) =>
        new(from.X - size.X / 2, from.Y, size.X, size.Y + AnimationYEnd);

    /// <param name="place">Of its foot, in the units of its container.</param>
    public Tween StartView(BattleTempRewardConfig viewConfig, List<Line> rows, Vector2 place)
    {
        foreach (var (type, icon, text) in rows)
        {
            if (viewConfig.GetInstance(type, rect) is not { } item)
                continue;
            item.Init(icon, text);
            items.Add(item);
        }
        (Node.Active, Node.Position, canvasGroup.Alpha, way) = (true, place, 1, Way(place, SizeOf(rows)));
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
