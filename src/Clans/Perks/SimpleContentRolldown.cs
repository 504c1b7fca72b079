namespace Vendral.Clans.Perks;

/// <summary>Unfolds to the height of its content, and folds to its least height.</summary>
[SharesNames]
public sealed class SimpleContentRolldown : Component
{
    const float RollTime = .2f;

    readonly Node contentRect = null!;
    readonly Fade? contentCanvasGroup;

    /// <summary>With the new state, when it has come to rest.</summary>
    public event Block<bool>? OnRollEnds;

    public bool Opened { get; private set; }

    Sizing Sizing => Node.Need<Sizing>();
    float Share => Sizing.Preferred.Y / contentRect.Size.Y;

    /// <param name="force">At once; otherwise a second call in the same frame takes the place of the first.</param>
    public void ToggleRoll(bool force = false)
    {
        Tween.Stop(this);
        if (force)
            Roll(force);
        else
            Tween.Later(this, 0, () => Roll(force)).On(Loop.Real);
    }

    void Roll(bool force)
    {
        Opened = !Opened;
        var share = Opened ? 1 : Math.Max(0, Sizing.Min.Y) / contentRect.Size.Y;
        if (force)
        {
            Show(share);
            OnRollEnds.SafeInvoke(Opened);
        }
        else
            Tween.To(this, () => Share, Show, share, RollTime).On(Loop.Real).OnEnd(() => OnRollEnds.SafeInvoke(Opened));
    }

    void Show(float share)
    {
        contentCanvasGroup?.Alpha = share;
        Sizing.Preferred = Sizing.Preferred with { Y = contentRect.Size.Y * share };
    }
}
