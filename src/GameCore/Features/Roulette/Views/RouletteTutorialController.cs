namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>The hand that taps on the free spin.</summary>
public sealed class RouletteTutorialController : Component
{
    const float StartDelay = .3f;
    const float FadeTime = .2f;
    const float RestTime = 1;
    const float TapTime = .5f;
    const float TapScale = .9f;

    public bool IsShown
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Tween.StopAll(Node);
            Node.Need<Image>().FadeTo(value ? 1 : 0, FadeTime).Delay(value ? StartDelay : 0).On(Loop.Real);
            if (value)
                new Sequence(this)
                    .Then(RestTime)
                    .Then(Node.Grow(TapScale, TapTime))
                    .Then(Node.Grow(1, TapTime))
                    .Loop()
                    .On(Loop.Real);
        }
    }
}
