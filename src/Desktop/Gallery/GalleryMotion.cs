namespace Vendral.Desktop.Gallery;

/// <summary>What moves and sounds.</summary>
public sealed class GalleryMotion : Component
{
    static readonly string[] eases = ["Linear", "OutQuad", "InOutSine", "InQuint", "OutBack", "OutQuart", "InExpo"];
    static readonly string[] tunes = ["sounds/music/main", "sounds/music/battle"];

    readonly Node easesColumn = null!;
    readonly Node ease = null!;
    readonly Node sky = null!;
    readonly Button burst = null!;
    readonly Node sounds = null!;
    readonly Node sound = null!;
    readonly Toggle[] music = null!;

    protected override void Created()
    {
        foreach (var name in eases)
        {
            var row = ease.Copy(easesColumn);
            row.Below<Label>(true).First().Text = name;
            var ball = row.Child("ball")!;
            var way = new Sequence(ball)
                .Then(ball.MoveX(250, 1.2f).Ease(Values.Read<Ease>(name)))
                .Then(.3f)
                .Then(ball.Punch(.3f, .3f))
                .Then(.2f);
            way.On(Loop.Real).Loop(-1, Loops.Back);
        }
        Particles();
        foreach (var file in Assets.List("sounds", ".json").Where(f => !f.Key.Contains("/music/")).Take(24))
            Sound(file.Key);
        for (var i = 0; i < music.Length; i++)
            Music(music[i], tunes[i]);
    }

    void Particles()
    {
        var sparks = new Node("sparks", sky, false);
        var emitter = sparks.Add(
            new Emitter
            {
                Sprite = Assets.Load<Sprite>("art/effects#spark"),
                Loops = true,
                Rate = 14,
                Count = 24,
                Lasts = new(.6f, 1.4f),
                Pace = new(20, 90),
                Pull = new(0, -60),
                Tall = new(5, 12),
                Spin = new(-180, 180),
                Blend = Blend.Add,
            }
        );
        sparks.Active = true;
        burst.Clicked += () => emitter.Play();
    }

    void Sound(string key)
    {
        var button = sound.Copy(sounds);
        button.Below<Label>(true).First().Text = key.Split('/')[^1].Replace('_', ' ');
        var source = button.Add<Source>();
        button.Get<Button>()!.Clicked += () => source.Once(Assets.Load<Clip>(key)!);
    }

    /// <summary>The one that is switched on grows loud while the other one fades.</summary>
    void Music(Toggle toggle, string key)
    {
        var source = toggle.Node.Add(new Source { Bus = Mixer.Music, Volume = 0 });
        toggle.Changed += on =>
        {
            if (on && source.Clip == null)
                source.Clip = Assets.Load<Clip>(key);
            if (on)
                source.Play();
            Tween.Stop(source);
            Tween.To(source, () => source.Volume, v => source.Volume = v, on ? 1 : 0, 1.5f).On(Loop.Real);
        };
    }
}
