using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.DropItems;

/// <summary>A counter that rewards fly to, as long as it is active. Of several for one tag the newest gets them.</summary>
public class DropItemReceiver : Component
{
    DropItemSystem? system;

    public string DropTag { get; set; } = "";

    /// <summary>Once for each icon that arrives.</summary>
    public event Block? OnItemDelivered;

    public virtual bool TypeEquals(DropItemData itemData) => itemData.DropTag == DropTag;

    public void ItemDelivered() => OnItemDelivered.SafeInvoke();

    protected override void Enabled()
    {
        system = VNGC.Features.DropItemSystem();
        system?.RegisterReceiver(this);
    }

    protected override void Disabled() => system?.UnregisterReceiver(this);
}

/// <summary>Lets a counter pulse with each icon that arrives.</summary>
public sealed class DropReceiveScaleFx : Component
{
    readonly DropItemReceiver? receiver;
    readonly float animScale = 1.1f;
    readonly float animTime = .2f;
    Vector2 startScale;

    protected override void Started()
    {
        startScale = Node.Scale;
        (receiver ?? Node.Get<DropItemReceiver>())?.OnItemDelivered += Pulse;
    }

    void Pulse()
    {
        Tween.Stop(this);
        new Sequence(this)
            .Then(Node.Grow(startScale * animScale, animTime / 2))
            .Then(Node.Grow(startScale, animTime / 2))
            .On(Loop.Real);
    }
}
