/*
 * Writes a small set of content files into a folder of its own, breaks one of them and checks that
 * the game tells of it and still shows everything. The constructor writes the whole set, a test
 * overwrites or deletes a part, Start opens a game on the folder and gathers its logged errors,
 * and Show builds, plays and draws the screen. Files must be changed before Start, or be followed
 * by a reload, to be seen by what is built next.
 */
using SkiaSharp;

namespace Vendral.Engine.Tests;

/// <summary>A small screen with one of everything, whose files are broken one at a time.</summary>
public sealed class BadContentTests : IDisposable
{
    /// <summary>
    /// The tag is left open, so whoever uses it adds the viewBox and closes it.
    /// </summary>
    const string Svg = """<svg xmlns="http://www.w3.org/2000/svg" """;

    /// <summary>
    /// The five things on the screen stand 100 apart and are 60 wide, so each has a square of the
    /// picture to itself, which IsMarked looks through. The files lean on each other: the panel and
    /// the badge share a style, and the look needs the skeleton, which needs the drawing. A broken
    /// one is therefore met from several sides.
    /// </summary>
    static readonly Dictionary<string, string> whole = new()
    {
        ["ui/screen.xml"] = """
            <Canvas>
              <Panel name="panel" x="-200" size="60 60" style="box"/>
              <Image name="picture" x="-100" size="60 60" sprite="art/icons#gold"/>
              <Text name="text" size="60 60" text="Tin" style="letters"/>
              <Use name="used" x="100" template="ui/badge"/>
              <Node name="figure" x="200" size="60 60" scale=".5"/>
            </Canvas>
            """,
        ["ui/badge.xml"] = """<Panel size="60 60" style="box"/>""",
        ["ui/styles.xml"] = """
            <Styles><Box name="box"><Shape fill="#FF0000"/></Box><Text name="letters" size="30"/></Styles>
            """,
        ["art/icons.svg"] = Drawing("gold"),
        ["art/units/pawn.svg"] = Drawing("root"),
        ["views/looks/pawn.json"] = """{ "rig": "stick" }""",
        ["skeletons/stick.json"] =
            """{ "foot": [48, 96], "bones": { "root": { "at": [48, 96] } }, "draw": ["root"] }""",
        ["sounds/tap.json"] = """{ "$kind": "Sound", "layers": [{ "tones": "440" }] }""",
        ["sounds/bell.json"] = """{ "$kind": "Sound", "layers": [{ "tones": "880", "ring": 700 }] }""",
    };

    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly List<string> errors = [];

    /// <summary>
    /// The fonts are copied from the default setup, so a test can spoil or delete them without
    /// touching the real ones.
    /// </summary>
    public BadContentTests()
    {
        foreach (var (file, text) in whole)
            Write(file, text);
        Directory.CreateDirectory(Path.Combine(folder, "fonts"));
        foreach (var font in Directory.GetFiles(new Setup().Fonts))
            File.Copy(font, Path.Combine(folder, "fonts", Path.GetFileName(font)));
    }

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>
    /// Each row replaces one file by the text and gives what must follow the file's name in the
    /// message. Many texts put the fault behind a line break, so that ":2: " shows that its line
    /// was counted. Where the fault ends after the number, the wording is left open.
    /// </summary>
    [Theory]
    [InlineData("ui/badge.xml", "<Panel>\n<Text></Panel>", ":2: ")]
    [InlineData("ui/badge.xml", "", ":1: ")]
    [InlineData(
        "ui/badge.xml",
        "<Text text='?'>\n<Use template='ui/badge'/></Text>",
        ":2: \"ui/badge\" would hold itself"
    )]
    [InlineData("ui/badge.xml", "<Text text='?'>\n<Use template='ui/none'/></Text>", ":2: there is no template")]
    [InlineData("ui/styles.xml", "<Styles>\n<Box name='box'></Styles>", ":2: ")]
    [InlineData(
        "ui/styles.xml",
        "<Styles><Text name='letters'/>\n<Box name='box'><Blob/></Box></Styles>",
        ":2: <Blob>"
    )]
    [InlineData("art/icons.svg", "<svg>\n<g></svg>", ":2: ")]
    [InlineData("art/icons.svg", Svg + "viewBox='0 0 0 1e9'/>", ":1: expected a viewBox")]
    [InlineData(
        "art/icons.svg",
        Svg + "viewBox='0 0 9 9'><g id='gold'><circle r='9'/>\n<path d='M0 x'/></g></svg>",
        ":2: d: expected a path"
    )]
    [InlineData("art/units/pawn.svg", "no drawing", ":1: ")]
    [InlineData("views/looks/pawn.json", "{\n\"rig\": \"none\" }", ":2: there is no rig")]
    [InlineData("skeletons/stick.json", "{\n\"foot\": [1] }", ":2: expected [x, y]")]
    [InlineData("sounds/tap.json", "{\n\"layers\": [ }", ":2: ")]
    [InlineData("sounds/tap.json", """{ "$kind": "Sound" }""", ":1: expected at least one layer")]
    [InlineData("sounds/tap.json", """{ "$kind": "Tune", "tempo": 0, "chords": ["C"] }""", ":1: expected a length")]
    [InlineData("fonts/Roboto-Black.ttf", "no font", ": expected a TrueType font")]
    public void A_broken_file_is_told_once_and_everything_is_still_there(string file, string text, string fault)
    {
        Write(file, text);

        // The same fault is looked for twice, in a game that simply runs and in a second one that
        // runs the checkers. Each game is closed before the next one opens.
        using (Start())
        {
            Show();
            // Show has already made sure that each thing left its mark, the broken one too. Single
            // allows no second error from whatever else uses the file.
            Assert.Contains(file + fault, Assert.Single(errors));
        }
        using (Start())
        {
            Styles.AddCheck();
            ArtCheck.Add();
            LookCheck.Add();
            SoundCheck.Add();
            Check.Add("templates", Templates.CheckAll);
            Templates.Reload();
            // All checkers run together and may find one fault between them: a broken skeleton,
            // say, must not also be told as a fault of the look that uses it.
            Assert.StartsWith(file + fault, Assert.Single(Check.Run()).ToString());
        }
    }

    /// <summary>
    /// The part must stand in Drawing letter by letter, or Replace changes nothing and the row
    /// tests a whole drawing. The rows give a circle a hundred thousand times too large, a
    /// transform that does not end, and an empty group beside a circle far outside the viewBox.
    /// </summary>
    [Theory]
    [InlineData("r=\"30\"", "r=\"3000000\"")]
    [InlineData("<circle", "<circle transform=\"rotate(x\"")]
    [InlineData("</g></g>", "</g><g/><g><circle cx=\"9e9\" r=\"5\"/></g></g>")]
    public void A_drawing_that_makes_little_sense_is_baked_all_the_same(string part, string nonsense)
    {
        Write("art/icons.svg", Drawing("gold").Replace(part, nonsense));
        using var game = Start();

        Show();

        Assert.Empty(errors);
    }

    [Fact]
    public void Without_any_font_letters_are_boxes()
    {
        // The whole folder goes before the game starts. Show still asks for a mark where the text
        // stands, so something must be drawn in place of the letters.
        Directory.Delete(Path.Combine(folder, "fonts"), true);
        using var game = Start();

        Show();

        Assert.Contains("fonts/Roboto-Black.ttf", Assert.Single(errors));
    }

    [Fact]
    public void A_window_of_one_pixel_is_drawn_and_so_is_a_proper_one_after_it()
    {
        using var game = Start();
        // Building and drawing at one pixel comes first, so that anything spoilt by a size close
        // to zero would show in the proper picture after it.
        Screen.Fit(1, 1);
        Templates.Build("ui/screen");
        Painter.Picture(1, 1).Dispose();

        Show();

        Assert.Empty(errors);
    }

    [Fact]
    public void Changed_files_are_read_again_for_what_is_built_next()
    {
        using var game = Start();
        // Everything has to be loaded in its old form first, or the reload would have nothing to
        // replace.
        Show();
        Write("ui/badge.xml", """<Text text="new" style="letters"/>""");
        Write("ui/styles.xml", whole["ui/styles.xml"].Replace("30", "40"));
        // The number stands in the viewBox alone, which becomes "0 0 64 64", and the sprite's size
        // below is read from there.
        Write("art/icons.svg", Drawing("gold").Replace("96", "64"));
        Write("sounds/tap.json", whole["sounds/bell.json"]);

        Assets.Reload();

        var screen = Templates.Build("ui/screen");
        Assert.Equal(40, screen.Child("used")!.Get<Label>()!.Style.Size);
        Assert.Equal(64, screen.Child("picture")!.Get<Image>()!.Sprite!.Size.X);
        // The tap now holds the bell's text, and a ring of 700 gives a length of .7.
        Assert.Equal(.7f, Assets.Load<Clip>("sounds/tap")!.Length);
    }

    Context Start()
    {
        var game = new Context(new() { Content = folder, Fonts = Path.Combine(folder, "fonts") });
        // Lines below the level of an error are dropped, so a warning does not upset the tests
        // that expect one error or none.
        Log.Written += line => errors.AddRange(line.Level == LogLevel.Error ? [$"{line}"] : []);
        return game;
    }

    /// <summary>Builds, plays and draws all of it; each thing must leave a mark on the picture.</summary>
    static void Show()
    {
        var screen = Templates.Build("ui/screen");
        screen.Child("figure")!.Add<SkeletonView>().Skeleton.Set(Assets.Load<Look>("views/looks/pawn"));
        screen.Add<Source>().Once(Assets.Load<Clip>("sounds/tap")!);
        // Asks the mixer for samples directly, so the tap is really played although no sound
        // device takes part.
        Context.Current.Part<MixerState>().Fill(new float[1024]);
        Assert.Equal(.7f, Assets.Load<Clip>("sounds/bell")!.Length);
        Loop.Frame();
        using var picture = Painter.Picture(693, 390);
        // The picture's middle is at 346, and Place.X is added to it as pixels. The picture's size
        // must therefore keep one unit of the interface to one pixel.
        Assert.All(screen.Children, thing => Assert.True(IsMarked(picture, 346 + (int)thing.Place.X), thing.Name));
    }

    /// <summary>
    /// Looks through a square of 60 by 60 pixels for one that differs from the background, which is
    /// read at (1, 1). With the middle at 346, i = 61 is the pixel (317, 166): second column,
    /// second row. The rows from 165 to 224 lie round the middle of a picture 390 high.
    /// </summary>
    static bool IsMarked(SKBitmap picture, int middle) =>
        Enumerable
            .Range(0, 60 * 60)
            .Any(i => picture.GetPixel(middle - 30 + i % 60, 165 + i / 60) != picture.GetPixel(1, 1));

    /// <summary>
    /// The id is what the rest asks for: "gold" is the sprite behind the # in the screen, "root"
    /// the part that the skeleton draws.
    /// </summary>
    static string Drawing(string part) =>
        $"""{Svg} viewBox="0 0 96 96"><g id="{part}"><g><circle cx="48" cy="48" r="30" fill="#FFC53D"/></g></g></svg>""";

    void Write(string file, string text)
    {
        var path = Path.Combine(folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
