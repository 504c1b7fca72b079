using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Says a few words over something on the battlefield.</summary>
public sealed class FieldTips : Component
{
    /// <summary>From a building point to the top of what marks it, in the world's units.</summary>
    static readonly Vector2 hammer = new(0, 1);

    /// <summary>Seconds for words that the player does not wait for.</summary>
    const float TimeToNotice = 3.5f;

    readonly FieldMark spot = null!;
    readonly TipsAnimationContainer tips = null!;

    /// <summary>Of what is said now.</summary>
    Func<bool>? isTrue;

    public void Say(Objection objection) => Say(objection.Reason, objection.Point + hammer, objection.IsTrue);

    /// <param name="isTrue">The words go as soon as it is false.</param>
    public void Say(LocalizeKey words, Vector2 over, Func<bool> isTrue)
    {
        spot.Point = over;
        Say(words, spot.Node);
        this.isTrue = isTrue;
    }

    /// <param name="over">A part of the interface.</param>
    public void Say(LocalizeKey words, Node over)
    {
        isTrue = null;
        tips.ShowUITips(VNGC.Localization.Get(words), over, hideOther: true);
    }

    /// <summary>For longer, since nobody has asked, and as long as what it is about lies there.</summary>
    public void Explain(LocalizeKey words, Node over)
    {
        var place = over.World;
        isTrue = () => !over.Gone && over.World == place;
        tips.ShowUITips(VNGC.Localization.Get(words), over, hideOther: true, TimeToNotice);
    }

    public void Hide() => tips.ForceHideTips();

    protected override void Update()
    {
        if (tips.IsSpeaking && isTrue?.Invoke() == false)
            Hide();
    }
}

/// <summary>Why a card cannot be played where the player wants it.</summary>
/// <param name="Point">The place of which that is said.</param>
/// <param name="IsTrue">It still is so.</param>
public sealed record Objection(LocalizeKey Reason, Vector2 Point, Func<bool> IsTrue);
