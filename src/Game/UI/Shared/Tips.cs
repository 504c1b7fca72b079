using R3;
using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;

namespace Vendral.Game.UI.Shared;

/// <summary>Says a few words over something for a moment, also while the battle stands still.</summary>
public sealed class TipsAnimationContainer : Component
{
    const float ShowTime = 1.33f;

    readonly TipContainer tipTemplate = null!;
    readonly List<TipContainer> shown = [];
    Pool<TipContainer>? pool;

    public bool IsSpeaking => shown.Count > 0;

    public void ShowUITips(string text, Node root, bool hideOther, float time = ShowTime)
    {
        pool ??= Init();
        if (hideOther)
            ForceHideTips();
        var tip = pool.Take();
        shown.Add(tip);
        tip.ShowTips(text, root);
        Tween.Later(tip, time, () => Release(tip)).On(Loop.Real);
    }

    public void ForceHideTips()
    {
        while (shown.Count > 0)
            Release(shown[^1]);
    }

    Pool<TipContainer> Init()
    {
        if (DI.Get<BattleManager>("core") is { } battle)
            Own(battle.OnStartBattle.Merge(battle.OnEndBattle).Subscribe(ForceHideTips));
        return new(() => tipTemplate.Node.Copy(Node).Need<TipContainer>());
    }

    void Release(TipContainer tip)
    {
        Tween.StopAll(tip.Node);
        tip.Node.Active = false;
        shown.Remove(tip);
        pool.Needed().Give(tip);
    }
}

/// <summary>A bubble that points down at something.</summary>
public sealed class TipContainer : Component
{
    const float PopTime = .2f;

    readonly Label topText = null!;

    /// <summary>Moves aside where it would leave the screen; the point stays.</summary>
    readonly Node bubble = null!;

    public void ShowTips(string text, Node target)
    {
        topText.Text = text;
        Node.Active = true;
        Node.Scale = Vector2.One;
        Node.World = new(target.WorldRect.Centre.X, target.WorldRect.Top);
        bubble.Place = bubble.Place with { X = 0 };
        Layout.Now();
        var (rect, room) = (bubble.WorldRect, Node.Parent.Needed().WorldRect);
        bubble.World += new Vector2(Math.Max(0, room.Left - rect.Left) + Math.Min(0, room.Right - rect.Right), 0);
        Node.Need<Fade>().PopIn(PopTime);
    }
}
