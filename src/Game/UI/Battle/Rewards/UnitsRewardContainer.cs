using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using RewardType = Vendral.Game.UI.Battle.Rewards.BattleTempRewardConfig.RewardType;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>Lets gains rise as labels from where they were made; one label takes in what else is gained near it. Found in the root "core".</summary>
public sealed class UnitsRewardContainer : Component, IUnitsRewardContainer, IDisposable
{
    /// <summary>Seconds of the battle between two labels that wait in line.</summary>
    const float TimeNext = 1;

    /// <summary>Labels at once; the totals at the side count what further ones would say.</summary>
    const int MostShown = 14;

    /// <summary>Round a fresh label, in which gains are added to it: about a fight and the lanes beside it.</summary>
    const float Together = 110;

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

    public void CreateInfoItem(IReadOnlyList<(CurrencyType Type, float Amount)> rewards, Vector2 position, bool isOrder)
    {
        var rows = new List<UnitRewardItem.Line>();
        foreach (var (currency, amount) in rewards)
            rows.Add(new(currency.ConvertCurrency(), config.GetSprite(currency.ConvertCurrency()), amount));
        if (isOrder || space == null || FindFresh(space, space.ToLocal(position)) is not { } label)
            Show(rows, position, isOrder);
        else
            label.Add(config, rows);
    }

    public void CreatePropReward(UnitPropertyKey key, Vector2 position, bool isOrder)
    {
        if (propertiesConfig.GetProperty(key) is { } property)
            Show([new(RewardType.propLuck, property.Icon, 1)], position, isOrder);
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

    static UnitRewardItem? FindFresh(FieldSpace space, Vector2 near) =>
        space.Labels.Find(label => label.IsFresh && Vector2.Distance(label.Origin, near) < Together);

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
        var origin = space.ToLocal(position);
        var start = FindRoom(space, origin, UnitRewardItem.SizeOf(rows));
        space.Labels.Add(label);
        label.StartView(config, rows, origin, start).OnEnd(() => Return(label));
    }

    /// <summary>Where all is taken, it rather crosses a bar than something that is written.</summary>
    static Vector2 FindRoom(FieldSpace space, Vector2 near, Vector2 size) =>
        near
        + spots.MinBy(spot =>
            UnitRewardItem.Way(near + spot, size) is var way && space.HasLabel(way) ? 4
            : space.HasNumber(way) ? 3
            : space.HasFace(way) ? 2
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

/// <summary>One label, with an entry for each kind of reward. It rises and fades in the battle's time.</summary>
public sealed class UnitRewardItem : Component, IRising
{
    const float AnimationDuration = 2.4f;
    const float AnimationYEnd = 25;
    const float Height = 12;
    const float LetterWidth = 5.6f;

    /// <summary>Seconds in which it takes in further gains; what it says then can still be read.</summary>
    const float Freshness = 1.2f;

    public readonly record struct Line(RewardType Type, AddressableSprite? Icon, float Amount)
    {
        public string Text =>
            Math.Round(Amount, 2) is var rounded && Amount < 1000
                ? $"+{AmountUtils.ToPlainString(rounded)}"
                : $"+{AmountUtils.ToPrettyString(rounded)}";
    }

    /// <summary>Holds the entries.</summary>
    readonly Node rect = null!;
    readonly Fade canvasGroup = null!;
    readonly List<Line> lines = [];
    readonly List<IRewardItem> items = [];
    Vector2 start;
    Vector2 size;
    double begun;

    public Rect Ahead =>
        Way(start, size) is var way ? Rect.Between(way.Low with { Y = Node.Position.Y }, way.High) : default;

    /// <summary>Where its first gain was made, in the units of its container.</summary>
    public Vector2 Origin { get; private set; }
    public bool IsFresh => Loop.Scaled.Now < begun + Freshness && lines is [{ Type: not RewardType.propLuck }, ..];

    /// <summary>Reckoned, since a label is laid out only after it has its place.</summary>
    public static Vector2 SizeOf(List<Line> lines) =>
        new(lines.Sum(line => Height + 4 + LetterWidth * line.Text.Length), Height);

    /// <summary>All that one of such a size covers on its way up.</summary>
    public static Rect Way(Vector2 from, Vector2 size) =>
        new(from.X - size.X / 2, from.Y, size.X, size.Y + AnimationYEnd);

    /// <param name="place">Of its foot, in the units of its container.</param>
    public Tween StartView(BattleTempRewardConfig viewConfig, List<Line> gains, Vector2 origin, Vector2 place)
    {
        (Node.Active, Node.Position, canvasGroup.Alpha) = (true, place, 1);
        (Origin, start, begun) = (origin, place, Loop.Scaled.Now);
        Add(viewConfig, gains);
        return new Sequence(this)
            .Then(Node.MoveY(Node.Place.Y + AnimationYEnd, AnimationDuration))
            .With(Tween.To(this, () => 1, a => canvasGroup.Alpha = a, 0, AnimationDuration).Ease(Ease.InQuint));
    }

    public void Add(BattleTempRewardConfig viewConfig, List<Line> gains)
    {
        foreach (var gain in gains)
            if (lines.FindIndex(line => line.Type == gain.Type) is >= 0 and var known)
            {
                lines[known] = gain with { Amount = lines[known].Amount + gain.Amount };
                items[known].Init(null, lines[known].Text);
            }
            else if (viewConfig.GetInstance(gain.Type, rect) is { } item)
            {
                item.Init(gain.Icon, gain.Text);
                lines.Add(gain);
                items.Add(item);
            }
        size = SizeOf(lines);
    }

    public void Release(BattleTempRewardConfig viewConfig)
    {
        Tween.Stop(this);
        foreach (var item in items)
            viewConfig.Release(item);
        items.Clear();
        lines.Clear();
        Node.Active = false;
    }
}
