/*
 * Drives the shipped widgets by keys and drags and checks the state in which they end. The
 * constructor builds the gallery within a fresh visit, the tests reach the widgets by path through
 * its stage, and Dispose fails a test that left errors there.
 */
using Vendral.Desktop.Gallery;
using Vendral.Desktop.Tours;

namespace Vendral.Desktop.Tests;

/// <summary>The shipped widgets, as the gallery puts them together.</summary>
public sealed class GalleryTests : IDisposable
{
    readonly Visit visit = new();
    readonly Stage stage;

    public GalleryTests()
    {
        stage = visit.Stage;
        Templates.Build("ui/gallery/Gallery");
    }

    public void Dispose()
    {
        // Copied before the visit goes and checked after it, so that a failing check cannot keep
        // the visit from being disposed of.
        var errors = stage.Errors.ToList();
        visit.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void Every_page_opens_by_keys()
    {
        foreach (var page in GalleryCanvas.Pages)
        {
            // The count ends the search after 200 presses, so a page that Tab cannot reach fails
            // the check below instead of looping for ever.
            for (var left = 200; Input.Focus?.Name != page && left > 0; left--)
                stage.Press(Key.Tab);
            stage.Press(Key.Enter);
            stage.Run(1);

            Assert.True(stage[$"tabs/{page}"].Get<Toggle>()!.Checked, page);
        }
    }

    [Theory]
    [InlineData("Down Down Down Enter", 4)]
    [InlineData("Down Escape", 0)]
    [InlineData("Up Space Down", 1)]
    public void A_drop_down_is_worked_by_keys_and_skips_what_is_disabled(string keys, int chosen)
    {
        var choice = stage["choice"].Get<Choice>()!;
        stage.Click("choice");
        Assert.Equal(ControlState.Disabled, stage["rows"].Children[3].Below<Label>().First().State);

        // Row 3 is disabled, so three times Down from 0 goes over 1 and 2 to 4.
        foreach (var key in keys.Split(' '))
            stage.Press(Enum.Parse<Key>(key));

        Assert.Equal((chosen, false, false), (choice.Value, choice.IsOpen, Input.Pressed(Key.Escape)));
    }

    [Fact]
    public void A_shelf_takes_what_goes_sideways_and_leaves_the_rest_to_its_list()
    {
        stage.Click("tabs/Lists");
        var (list, shelf) = (stage["list"].Get<Scroll>()!, stage["6.1"].Above<Scroll>()!);

        stage.Drag("6.3", new(-100, 0));
        stage.Run(3);
        Assert.Equal(1, list.At.Y, .001f);
        var along = shelf.At.X;
        Assert.True(along > .1f);

        stage.Press(Key.Right);
        Assert.True(shelf.At.X > along);
        along = shelf.At.X;

        // A pull upwards or downwards must move the list off its end at 1 and leave the shelf
        // where it was.
        stage.Drag("6.5", new(0, 60));
        Assert.True(list.At.Y < .98f);
        Assert.Equal(along, shelf.At.X, .001f);
    }
}
