using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>Reveals an emblem in an alert: it tumbles in among rays and sparks, and goes on gleaming.</summary>
public sealed class BadgeAlertAnimator : Component
{
    const float RaysDegreesASecond = 15;

    readonly Node iconRootRect = null!;
    readonly Node iconRect = null!;
    readonly AddressableSpriteView iconImage = null!;
    readonly AddressableSpriteView iconLightImage = null!;
    readonly Panel reflectionImage = null!;
    readonly Node raysRect = null!;
    readonly Emitter startSparksParticles = null!;
    readonly Emitter pulseParticles = null!;
    readonly Emitter orbitSparksParticles = null!;
    Tween? reveal;

    public bool IsAnimationsActive => reveal is { Running: true };

    /// <summary>Once for each alert.</summary>
    /// <param name="contentGroup">Texts and buttons, which come last.</param>
    /// <param name="bgGroup">A backdrop that does not fade in by itself.</param>
    public void StartAnimation(AddressableSprite? badge, Fade? contentGroup = null, Fade? bgGroup = null)
    {
        iconImage.SetSprite(badge);
        iconLightImage.SetSprite(badge);
        iconRootRect.Scale = raysRect.Scale = default;
        reveal = Play(
                .1f,
                iconRootRect.Grow(1.7f, .25f),
                iconRootRect.Grow(1, .25f),
                iconRootRect.Grow(1.5f, .25f),
                iconRootRect.Grow(1, .45f)
            )
            .OnEnd(() => Reflect(1.75f, 1.5f, brightness: .5f, times: -1));
        Play(.1f, iconRect.TurnBy(380, .8f), iconRect.TurnBy(-20, .4f));
        Play(.3f, iconRect.Grow(new Vector2(-1, 1), .25f), iconRect.Grow(1, .25f));
        Play(.4f, iconLightImage.FadeTo(1, .2f), iconLightImage.FadeTo(0, .6f));
        Play(.6f, raysRect.Grow(1, .1f));
        Reflect(.7f, .6f, brightness: 1, times: 1);
        new Sequence(this)
            .Then(.65f)
            .Then(startSparksParticles.Play)
            .Then(pulseParticles.Play)
            .Then(.2f)
            .Then(orbitSparksParticles.Play)
            .On(Loop.Real);
        FadeIn(bgGroup, 0, .5f);
        FadeIn(contentGroup, 1.15f, .15f);
    }

    protected override void Update() => raysRect.Angle += RaysDegreesASecond * Loop.Real.Delta;

    Tween Play(float delay, params Tween[] steps) =>
        steps
            .Aggregate(new Sequence(this).Then(delay), (sequence, step) => sequence.Then(step.Ease(Ease.InOutQuad)))
            .On(Loop.Real);

    void FadeIn(Fade? group, float delay, float seconds)
    {
        if (group == null)
            return;
        Show(0);
        Play(delay, Tween.To(group, () => 0, Show, 1, seconds));

        // a click must not reach a button that nobody sees yet
        void Show(float alpha) => (group.Alpha, group.Touches) = (alpha, alpha > 0);
    }

    /// <summary>The stripe crosses the emblem from corner to corner, and is brightest in the middle.</summary>
    void Reflect(float delay, float seconds, float brightness, int times)
    {
        Play(delay, Tween.To(this, () => 0, Place, 1, seconds)).Loop(times);

        void Place(float share)
        {
            reflectionImage.Node.Place = new(float.Lerp(-50, 50, share));
            reflectionImage.Colour = Colour.White with { A = brightness * (1 - Math.Abs(2 * share - 1)) };
        }
    }
}
