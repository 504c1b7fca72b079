/*
 * Checks the music manager by what can be heard: frames run in a theatre, and the sources below
 * the built audio node tell which clips play and how loud. One test crowds changes of piece
 * together and looks at what is left. The other waits for a change that has to fall on a bar line.
 */
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Battle;

public sealed class AudioTests : IDisposable
{
    readonly Theatre theatre = new();
    readonly Node audio = Templates.Build("views/Audio");

    public void Dispose() => theatre.Dispose();

    IEnumerable<string> Heard =>
        audio.Below<Source>().Where(s => s.Playing && s.Volume > 0).Select(s => $"{s.Clip} {s.Volume:0.#}");

    [Fact]
    public void The_last_of_several_pieces_is_heard_however_fast_they_follow()
    {
        var music = DI.Need<IMusicManager>();
        theatre.Run(40);
        Assert.Equal(["main 1.6"], Heard);

        music.Play(MusicKeys.battleCommon);
        theatre.Run(5);
        // Five frames are too few to finish the change, so both pieces still sound.
        Assert.Equal(2, Heard.Count());
        music.Play(MusicKeys.mainScreen);
        theatre.Run(2);
        music.Play(MusicKeys.battleCommon);
        theatre.Run(40);
        Assert.Equal(["battle 1.4"], Heard);
        // Heard passes over silent sources, so this also shows that they hold no clip any more.
        Assert.Single(audio.Below<Source>(), source => source.Clip != null);

        music.Play("no such piece");
        theatre.Run(40);
        Assert.Equal(["battle 1.4"], Heard);
    }

    [Fact]
    public void A_faster_piece_takes_over_at_the_bar_line()
    {
        var music = DI.Need<IMusicManager>();
        music.Play(MusicKeys.battleCommon);
        theatre.Run(40);
        var playing = audio.Below<Source>().Single(s => s.Playing && s.Volume > 0);
        var bar = playing.Clip!.Bar;

        music.Play(MusicKeys.battleRush);
        var last = 0f;
        while (playing.Playing)
        {
            // Read before the frame runs, so it ends as the last place seen before the source
            // stopped.
            last = playing.Time;
            theatre.Run();
        }

        // The remainder is the signed distance to the nearest bar line: with a bar of 2, a last
        // time of 3.98 gives -0.02, so a little early passes as a little late does.
        Assert.Equal(0, Math.IEEERemainder(last, bar), .04);
        theatre.Run(5);
        Assert.Equal(["rush 1.4"], Heard);
    }
}
