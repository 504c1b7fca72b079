using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop;

/// <summary>Thanks a new patron.</summary>
public sealed class SubAlertCanvas : WindowCanvas
{
    const float Swell = 1.3f;
    const float SwellTime = .8f;
    const float SettleTime = .5f;

    /// <summary>The box with the shine that turns behind it.</summary>
    readonly Node subTransform = null!;
    readonly Emitter starSparksParticles = null!;
    readonly Emitter starsParticles = null!;
    readonly UIButton understandButton = null!;

    public override async Task Init()
    {
        await base.Init();
        understandButton.OnClick.Subscribe(GoBack).AddTo(disp);
        Feedback.Play(SfxKeys.legendary);
        StartSubscribeAnimation();
    }

    void StartSubscribeAnimation()
    {
        Tween.Stop(this);
        subTransform.Scale = default;
        new Sequence(this)
            .Then(subTransform.Grow(Swell, SwellTime).Ease(Ease.OutQuart))
            .Then(starSparksParticles.Play)
            .Then(subTransform.Grow(1, SettleTime))
            .Then(starsParticles.Play)
            .On(Loop.Real);
    }
}
