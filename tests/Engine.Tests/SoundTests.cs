/*
 * Tests sounds and tunes from their JSON description to the mixed output. The constructor writes
 * one short sound, knock, and one looping tune, march, as content. Playback tests move a Source on
 * with Loop.Frame and ask for its state; the sample tests wait for the rendered clip or have the
 * mixer fill a buffer directly, without frames.
 */
namespace Vendral.Engine.Tests;

public sealed class SoundTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("sound").FullName;
    readonly Context game;

    public SoundTests()
    {
        game = new(new() { Content = folder });
        Directory.CreateDirectory(Path.Combine(folder, "sounds"));
        Write(
            "knock",
            """{ "$kind": "Sound", "times": 2, "every": 100, "layers": [{ "wave": "Sine", "tones": "180 C4+E4", "ring": 50, "last": 150 }] }"""
        );
        Write(
            "march",
            """
            {
              "$kind": "Tune", "tempo": 240, "beats": 2, "chords": ["Dm", "C7"],
              "parts": [{ "wave": "Triangle", "ring": 700, "notes": "A4 - | * 5!" }, { "id": "snare", "wave": "Noise", "notes": "x . x" }]
            }
            """
        );
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Unheard_sounds_last_as_long_at_any_speed_of_the_battle()
    {
        // Stops the scaled time of the game; sounds have to run on regardless.
        Loop.TimeScale = 0;
        var source = new Node().Add<Source>();
        // At speed 2 the 0.3 seconds of the knock take 0.15, which lies between the two checks at
        // 0.1 and 0.2.
        source.Once(Load("knock"), 2);
        Run(.1f);
        Assert.True(source.Playing);
        Run(.1f);
        Assert.False(source.Playing);

        source.Clip = Load("knock");
        source.Play();
        Run(.2f);
        source.Pause();
        // A paused source keeps its place through this second. After that 0.2 + 0.05 is still
        // within the 0.3, and another 0.1 passes the end, which sets Time back to 0.
        Run(1);
        Assert.Equal((false, .2f), (source.Playing, MathF.Round(source.Time, 3)));
        source.Play();
        Run(.05f);
        Assert.True(source.Playing);
        Run(.1f);
        Assert.Equal((false, 0), (source.Playing, source.Time));
    }

    [Fact]
    public void Music_goes_on_until_it_is_stopped()
    {
        var source = new Node().Add<Source>();
        source.Clip = Load("march");
        source.Play();
        Run(2.25f);

        // A bar is 2 beats at 240 a minute, so 0.5 seconds, and the two chords make two bars.
        // After 2.25 seconds two rounds are over and the third stands at 0.25.
        Assert.Equal((.5f, 1, true), (source.Clip!.Bar, source.Clip.Length, source.Playing));
        Assert.Equal(.25f, source.Time, 3);
        source.Node.Active = false;
        Assert.False(source.Playing);
    }

    [Theory]
    [InlineData("knock", .3f)]
    [InlineData("march", 1)]
    public void Samples_keep_their_distance_to_full_scale_and_begin_and_end_without_a_click(string name, float length)
    {
        var samples = Render(Load(name));

        Assert.Equal(length * Clip.Rate, samples.Length, 0);
        // The cast to int comes before Abs because Math.Abs throws for the lowest short. A peak of
        // -9 dB is about 0.355 of full scale.
        Assert.Equal(-9, 20 * Math.Log10(samples.Max(s => Math.Abs((int)s)) / 32767.0), .1);
        Assert.InRange(Math.Abs(samples[0] - samples[^1]), 0, 300);
    }

    [Fact]
    public void Many_sounds_at_once_stay_below_full_scale()
    {
        var mixer = game.Part<MixerState>();
        var source = new Node().Add<Source>();
        var knock = Load("knock");
        // Waits until the samples are rendered, so that the mixer has them when Fill is called.
        Render(knock);
        for (var i = 0; i < 40; i++)
            source.Once(knock, 1);
        var heard = new float[4410];

        mixer.Fill(heard);

        // Forty peaks of about 0.355 would add up to 14, so the mixer must hold the sum down, yet
        // keep it loud.
        Assert.InRange(heard.Max(Math.Abs), .9f, 1);
        Mixer.Set(Mixer.Sounds, Mixer.Silence);
        mixer.Fill(heard);
        // The second buffer is the one judged, which leaves the first for the change to silence.
        mixer.Fill(heard);
        Assert.Equal(0, heard.Max(Math.Abs));
    }

    [Fact]
    public void The_checker_names_the_line_of_a_wrong_note()
    {
        Write("wrong", "{\n\"$kind\": \"Tune\",\n\"chords\": [\"H7\"], \"parts\": [] }");
        SoundCheck.Add();

        // Single also proves that knock and march from the constructor pass the check.
        Assert.Equal("sounds/wrong.json:3: \"H7\" is no chord like F, Dm or C7", Assert.Single(Check.Run()).ToString());
    }

    static Clip Load(string name) => Assets.Load<Clip>($"sounds/{name}")!;

    static short[] Render(Clip clip) => clip.Samples.GetAwaiter().GetResult();

    static void Run(float seconds)
    {
        // Rounds instead of cutting off, so that a float product just below a whole number does
        // not lose a frame.
        for (var left = (int)MathF.Round(seconds * 60); left > 0; left--)
            Loop.Frame();
    }

    void Write(string name, string text) => File.WriteAllText(Path.Combine(folder, "sounds", $"{name}.json"), text);
}
