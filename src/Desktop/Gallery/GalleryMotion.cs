/*
 * Demonstrates tweens, particles and audio on one page. Created starts a ball for each ease and
 * the looping dance of the gift, and ties the burst button to the confetti. It then makes a button
 * for every sound effect and joins each music toggle to a tune and a bar that shows its volume.
 * The motions and fades run on Loop.Real.
 */
namespace Vendral.Desktop.Gallery;

/// <summary>What moves and sounds.</summary>
public sealed class GalleryMotion : Component
{
    /// <summary>
    /// One length for rising and falling, so that two tunes overlap for the whole change.
    /// </summary>
    const float CrossFade = 1.5f;

    /// <summary>
    /// Each name serves as the label's text and is also parsed into an ease, so it has to be one
    /// that Ease.Parse knows.
    /// </summary>
    static readonly string[] eases = ["Linear", "OutQuad", "InOutSine", "InQuint", "OutBack", "OutQuart", "InExpo"];
    static readonly string[] tunes = ["sounds/music/main", "sounds/music/battle"];

    readonly Node easesColumn = null!;
    readonly Node ease = null!;
    readonly Image gift = null!;
    readonly Label step = null!;
    readonly Emitter confetti = null!;
    readonly Button burst = null!;
    readonly Scroll sounds = null!;
    readonly Node sound = null!;
    readonly Toggle[] music = null!;
    readonly Panel[] loudness = null!;

    protected override void Created()
    {
        foreach (var name in eases)
        {
            var ball = ease.Copy(easesColumn, name).Child("ball").Needed();
            // The wait belongs to the sequence, so the ball rests at the far end before it turns
            // back.
            var way = new Sequence(ball).Then(ball.MoveX(240, 1.2f).Ease(Ease.Parse(name))).Then(.5f);
            way.On(Loop.Real).Loop(-1, Loops.Back);
        }
        Dance(gift.Node);
        burst.Clicked += confetti.Play;
        // Music is left out here because its tunes have toggles of their own.
        foreach (var file in Assets.List("sounds", ".json").Where(f => !f.Key.Contains("/music/")))
            AddSound(file.Key);
        // Toggles, bars and tunes belong together by index, so a further toggle needs a bar and a
        // tune as well.
        for (var i = 0; i < music.Length; i++)
            AddMusic(music[i], loudness[i], tunes[i]);
    }

    /// <summary>Tweens behind and beside each other, with calls between them.</summary>
    void Dance(Node box) =>
        new Sequence(box)
            .Then(() => step.Text = "moves and turns")
            .Then(box.MoveX(220, 1))
            .With(box.TurnBy(-360, 1))
            .Then(() => step.Text = "grows")
            .Then(box.Grow(1.5f, .4f).Ease(Ease.OutBack))
            .Then(() => step.Text = "tilts")
            .Then(box.Punch(30, .5f))
            .Then(() => step.Text = "fades on its way back")
            .Then(box.MoveX(box.Place.X, .8f))
            .With(box.Grow(1, .8f))
            .With(gift.FadeTo(0, .8f))
            .Then(gift.FadeTo(1, .3f))
            .On(Loop.Real)
            .Loop();

    void AddSound(string key)
    {
        // The button is named after the last part of the key: "sounds/coin_drop" becomes "coin
        // drop".
        var button = sound.Copy(sounds.Content, key.Split('/')[^1].Replace('_', ' '));
        var source = button.Add<Source>();
        button.Need<Button>().Clicked += () => source.Once(Assets.Load<Clip>(key).Needed());
    }

    /// <summary>The one that is switched on grows loud while the other one fades.</summary>
    static void AddMusic(Toggle toggle, Panel bar, string key)
    {
        // Starts silent, so that the first fade rises from 0.
        var source = toggle.Node.Add(new Source { Bus = Mixer.Music, Volume = 0 });
        Assets.Prepare([key]).Forget();
        toggle.Changed += on =>
        {
            // The clip is loaded at the first switch and kept for the later ones.
            source.Clip ??= Assets.Load<Clip>(key);
            if (on)
                source.Play();
            // A fade still running is stopped before the next begins, or both would set the volume
            // when the toggle is switched quickly. The new one starts from the volume reached so
            // far.
            Tween.Stop(source);
            var fade = Tween.To(source, () => source.Volume, v => bar.Share = source.Volume = v, on ? 1 : 0, CrossFade);
            fade.Ease(on ? Ease.OutSine : Ease.InSine).On(Loop.Real);
            // The source stops only when the fade is over; stopping it at once would cut the tune
            // off.
            if (!on)
                fade.OnEnd(source.Stop);
        };
    }
}
