/*
 * Tests the style sheet ui/styles.xml: the faults its check reports, how styles take over from
 * each other and change with the state, and reading it again. Write puts a sheet into a temporary
 * content folder, which has to happen before a style is asked for. Halves then draws a box style
 * into a small bitmap and returns the colours of its left and right half, so the tests judge
 * pixels rather than parsed values.
 */
using SkiaSharp;

namespace Vendral.Engine.Tests;

public sealed class StyleTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Context game;

    public StyleTests() => game = new(new() { Content = folder });

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("""<Box name="a"><Blob /></Box>""", "<Blob>")]
    [InlineData("""<Box name="a"><Shape colour="#FFFFFF" /></Box>""", "\"colour\"")]
    [InlineData("""<Box name="a"><Shape fill.presed="#FFFFFF" /></Box>""", "\"fill.presed\"")]
    [InlineData("""<Box name="a"><Shape fill="violet" /></Box>""", "\"violet\"")]
    [InlineData("""<Box name="a"><Colours face.presed="#FFFFFF" /></Box>""", "\"face.presed\"")]
    [InlineData("""<Box name="a"><Shape inset="1 2 3" /></Box>""", "\"1 2 3\"")]
    [InlineData("""<Box name="a" radius="min(1" />""", "\"min(1\"")]
    [InlineData("""<Box name="a" from="b" />""", "\"b\"")]
    [InlineData("""<Box name="a" from="a" />""", "\"a\"")]
    [InlineData("""<Box name="a"><Path d="M0 zero" /></Box>""", "no path")]
    [InlineData("""<Box name="a"><Shape fill="red red" fill-stops="0" /></Box>""", "stops")]
    [InlineData("""<Text name="a" font="Unknown" />""", "\"Unknown\"")]
    [InlineData("""<Text name="a" size="large" />""", "\"large\"")]
    [InlineData("""<Button name="a" />""", "<Button>")]
    [InlineData("""<Box name="a">""", "")]
    public void A_fault_is_told_with_its_line(string styles, string text)
    {
        // Defines red, so that the case with the stops has two valid colours and its one fault is
        // their count.
        Write($"<Colours red=\"#FF0000\" />\n{styles}");
        Styles.AddCheck();

        // One mistake must give one fault, without others in its wake.
        var fault = Assert.Single(Check.Run("styles"));

        Assert.Equal("ui/styles.xml", fault.File);
        Assert.InRange(fault.Line, 3, 4);
        Assert.Contains(text, fault.Text);
    }

    [Fact]
    public void A_style_changes_with_the_state_and_takes_over_from_another()
    {
        // The third inset keeps the right half free, so base paints the left one. In own the blue
        // shape fills both halves, and <Base /> then paints the layers of base over its left.
        Write(
            """
            <Colours ink="#000000" />
            <Box name="base">
              <Colours face="#FF0000" face.disabled="#808080" />
              <Shape inset="0 0 50% 0" fill="face" fill.pressed="ink" />
            </Box>
            <Box name="own" from="base">
              <Colours face="#00FF00" />
              <Shape fill="#0000FF" />
              <Base />
            </Box>
            <Text name="plain" caps="true" size="9" colour="ink" colour.disabled="#808080" />
            <Text name="large" from="plain" size="30" />
            """
        );

        Assert.Equal(["#ffff0000", "#00000000"], Halves("base", ControlState.Normal));
        // No value is given for hover, so the normal one stands. The layers of base use the face
        // of own, green instead of red.
        Assert.Equal(["#ff00ff00", "#ff0000ff"], Halves("own", ControlState.Hover));
        Assert.Equal(["#ff000000", "#ff0000ff"], Halves("own", ControlState.Pressed));
        // own replaces the plain face and still inherits face.disabled from base, hence grey.
        Assert.Equal(["#ff808080", "#ff0000ff"], Halves("own", ControlState.Disabled));
        var text = Styles.Text("large", ControlState.Disabled);
        // The size is its own, the disabled colour comes from plain. This text has the alpha at
        // its end, the pixels of Halves at the start.
        Assert.Equal((30, "#808080FF"), (text.Size, $"{text.Colour}"));
        // Caps does not pass on with from, unlike the colour.
        Assert.Equal((true, false), (Styles.Text("plain").Caps, text.Caps));
        Assert.Throws<FormatException>(() => Styles.Get("other"));
    }

    [Fact]
    public void The_file_is_read_again_on_demand()
    {
        Write("""<Box name="a"><Shape fill="#FF0000" /></Box>""");
        Assert.Equal("#ffff0000", Halves("a", ControlState.Normal)[0]);

        Write("""<Box name="a"><Shape fill="#00FF00" /></Box>""");
        // Needed for the new text to count, as the first Halves has already read the sheet.
        Styles.Reload();

        Assert.Equal("#ff00ff00", Halves("a", ControlState.Normal)[0]);
    }

    [Fact]
    public void The_shipped_styles_have_no_fault()
    {
        // Made without options, so it does not get the temporary folder, which holds no styles
        // here. It ends before Dispose ends the other Context.
        using var shipped = new Context();
        Styles.AddCheck();

        Assert.Empty(Check.Run("styles"));
    }

    void Write(string styles)
    {
        Directory.CreateDirectory(Path.Combine(folder, "ui"));
        File.WriteAllText(Path.Combine(folder, "ui", "styles.xml"), $"<Styles>\n{styles}\n</Styles>");
    }

    string[] Halves(string style, ControlState state)
    {
        using var bitmap = new SKBitmap(20, 10);
        using var canvas = new SKCanvas(bitmap);
        canvas.DrawPicture(Styles.Get(style).Look(new(20, 10), state, 1).Layers);
        // One pixel from the middle of each half, well away from the edge at 10, where smoothing
        // could mix colours.
        return [$"{bitmap.GetPixel(5, 5)}", $"{bitmap.GetPixel(15, 5)}"];
    }
}
