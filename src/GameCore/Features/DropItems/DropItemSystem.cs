using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.DropItems;

/// <summary>
/// Shows where a reward goes: a handful of icons pops out where the player gets it, hangs in the air until the last one
/// is there, and flies one by one into the counter that holds it. All of it runs on real time.
/// </summary>
public sealed class DropItemSystem(DropItemSystemConfiguration config) : Component
{
    /// <summary>Between the last icon's coming and the first one's leaving.</summary>
    const float Rest = .2f;

    /// <summary>The newest first.</summary>
    readonly List<DropItemReceiver> receivers = [];
    readonly Pool<Image> icons = new(MakeIcon);
    int amountItems;

    /// <summary>Icons are on their way.</summary>
    public bool IsFlying => amountItems > 0;

    public void RegisterReceiver(DropItemReceiver receiver)
    {
        UnregisterReceiver(receiver);
        receivers.Insert(0, receiver);
    }

    public void UnregisterReceiver(DropItemReceiver receiver) => receivers.Remove(receiver);

    /// <param name="receiver">Without one the newest that takes the item.</param>
    /// <param name="parent">The layer to fly in; without one over all screens.</param>
    /// <param name="maxItemsAmount">How many icons may be in the air at once; -1 is as configured.</param>
    /// <param name="overrideItemsCount">So many icons, whatever is in the air; 0 lets the item choose.</param>
    public void DropItem(
        DropItemData? dropItem,
        DropItemReceiver? receiver = null,
        Node? parent = null,
        int maxItemsAmount = -1,
        int overrideItemsCount = 0
    )
    {
        if (dropItem?.Icon == null)
            return;
        receiver ??= receivers.Find(r => r.TypeEquals(dropItem));
        var free = (maxItemsAmount == -1 ? config.MaxItems : maxItemsAmount) - amountItems;
        var count = overrideItemsCount != 0 ? overrideItemsCount : Math.Min(dropItem.RandomItemsCount, free);
        for (var i = 0; i < count; i++)
            Fly(TakeIcon(dropItem, parent ?? Node), dropItem, receiver, i, count);
    }

    static Image MakeIcon()
    {
        var icon = new Node("DropItem", Scenes.Limbo, false).Add<Image>();
        icon.Touchable = false;
        return icon;
    }

    Image TakeIcon(DropItemData item, Node parent)
    {
        var icon = icons.Take();
        icon.Sprite = item.Icon;
        icon.Colour = Colour.White with { A = 0 };
        var node = icon.Node;
        node.MoveTo(parent);
        node.Index = int.MaxValue;
        node.Size = item.Size ?? item.Icon.Needed().Natural;
        node.World = item.GlobalPos;
        node.Scale = default;
        node.Active = true;
        return icon;
    }

    void Fly(Image icon, DropItemData item, DropItemReceiver? receiver, int index, int count)
    {
        amountItems++;
        var node = icon.Node;
        var (appear, disappear) = (config.AppearTime, config.DisappearTime);
        var pause = item.PauseBetweenItems is >= 0 and var own ? own : config.PauseBetweenItems;
        var radius = item.SeparationRadius is > 0 and var wanted ? wanted : config.SeparationRadius;
        var (sin, cos) = MathF.SinCos(Rng.Looks.Range(0, MathF.Tau));
        var distance = MathF.Sqrt(Rng.Looks.Value) * radius;
        var place = node.Place + new Vector2(cos, sin) * distance;
        var wait = pause * count + Rest;
        var sink = Rng.Looks.Range(config.MinPauseMoveSpeed, config.MaxPauseMoveSpeed) * wait;
        new Sequence(this)
            .Then(pause * index)
            .Then(node.Move(place, appear))
            .With(node.Grow(1, appear / 2))
            .With(icon.FadeTo(1, appear / 2))
            .Then(node.MoveY(place.Y - sink, wait))
            .Then(FlyInto(node, receiver?.Node, disappear))
            .With(icon.FadeTo(0, disappear * .05f).Delay(disappear * .95f))
            .Then(() => Deliver(icon, receiver))
            .On(Loop.Real);
    }

    /// <summary>Finds the counter also where it moves meanwhile.</summary>
    Tween FlyInto(Node node, Node? counter, float seconds)
    {
        var (from, to) = (default(Vector2), Node.World);
        return Tween.To(node, () => 0, Place, 1, seconds).Ease(Ease.InExpo).OnStart(() => from = node.World);

        void Place(float share)
        {
            if (counter is { Gone: false })
                to = counter.WorldRect.Centre;
            node.World = Vector2.Lerp(from, to, share);
        }
    }

    void Deliver(Image icon, DropItemReceiver? receiver)
    {
        amountItems--;
        if (!icon.Gone)
        {
            icon.Node.Active = false;
            icon.Node.MoveTo(Scenes.Limbo);
            icons.Give(icon);
        }
        if (receiver is { Gone: false })
            receiver.ItemDelivered();
    }
}

/// <summary>Lengths are interface units, times seconds.</summary>
public sealed class DropItemSystemConfiguration : FeatureConfig
{
    /// <summary>How far the icons scatter.</summary>
    public float SeparationRadius { get; init; } = 50;

    /// <summary>How fast the icons sink while they wait.</summary>
    public float MinPauseMoveSpeed { get; init; } = 10;
    public float MaxPauseMoveSpeed { get; init; } = 15;

    public int MaxItems { get; init; } = 15;
    public float PauseBetweenItems { get; init; } = .1f;
    public float AppearTime { get; init; } = .3f;
    public float DisappearTime { get; init; } = .6f;

    public override Feature CreateFeature(IAppEvents appEvents) => new DropItemSystemFeature(this);
}
