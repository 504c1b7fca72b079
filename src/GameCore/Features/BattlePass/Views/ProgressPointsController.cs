using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>The points of the present stage. The bar runs up when it is first seen, and jumps from then on.</summary>
public sealed class ProgressPointsController : PassView
{
    const float AnimationTime = 1;

    readonly Panel pointsFill = null!;
    readonly AddressableSpriteView pointsIcon = null!;
    readonly Label currentLevelText = null!;
    readonly Label pointsText = null!;
    float risen;

    protected override void SetUp()
    {
        pointsIcon.SetSprite(Pass.MainViewConfig?.PointsIcon);
        Tween.To(this, () => risen, Fill, 1, AnimationTime).On(Loop.Real);
    }

    protected override void UpdateViews()
    {
        var needed = Pass.CurrentCompletionPoints ?? 1;
        currentLevelText.Text = $"{Pass.Level}";
        pointsText.Text = $"{(Pass.IsComplete ? needed : Pass.Points)}/{needed}";
        Fill(risen);
    }

    void Fill(float share) => pointsFill.Share = Pass.StageShare * (risen = share);
}
