using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shared;

/// <summary>The theatre's curtain, drawn from both sides over whatever loads.</summary>
public sealed class CurtainScreen : LoadingScreenContainer
{
    const float QuestionTime = .2f;

    readonly Node left = null!;
    readonly Node right = null!;
    readonly Node valance = null!;

    /// <summary>What stands on the curtain.</summary>
    readonly Fade content = null!;

    /// <summary>How far that has made room for a question, which would cover half of it.</summary>
    float question;

    public override bool IsOpaque => true;

    protected override float Shown
    {
        get;
        set
        {
            field = value;
            var open = 1 - value;
            left.Place = new(-open * left.Size.X, 0);
            right.Place = new(open * right.Size.X, 0);
            valance.Place = new(0, open * valance.Size.Y * 1.5f);
            ShowContent();
        }
    }

    protected override void Created()
    {
        (left.AnchorHigh, right.AnchorLow) = (new(.5f, 1), new(.5f, 0));
        base.Created();
    }

    protected override void Update()
    {
        var isAsked = VNGC.Features.GetFeature<AlertsFeature>() is { HasAlertInSight: true };
        question = Math.Clamp(question + (isAsked ? 1 : -1) * Loop.Real.Delta / QuestionTime, 0, 1);
        ShowContent();
    }

    void ShowContent() => content.Alpha = Math.Max(0, 1 - (1 - Shown) * 8) * (1 - question);
}
