/*
 * Wires the controls of one page together: the toggle locks groups, the slider fills bars and sets
 * an amount, and the plus button counts. Clicks, choices and written text go through Tell, which
 * shows them in the toast. Created attaches all the handlers and shows the slider's first value.
 */
namespace Vendral.Desktop.Gallery;

/// <summary>Lets the controls work on each other; the toast tells what each of them raises.</summary>
public sealed class GalleryControls : Component
{
    static readonly string[] stages =
    [
        "Tin Meadow",
        "Maple Fair",
        "Thorn Deep",
        "Frost Gallery",
        "Gilded Dunes",
        "Lantern Garden",
        "Trapdoor",
    ];

    readonly Choice choice = null!;
    readonly Field field = null!;
    readonly Slider slider = null!;
    readonly Toggle usable = null!;
    readonly Fade[] locked = [];
    readonly Panel[] fills = [];
    readonly Label amount = null!;
    readonly Button plus = null!;
    readonly Label count = null!;
    readonly Label told = null!;

    protected override void Created()
    {
        // The fourth option, index 3, is disabled. The options keep the order of stages, so that
        // the index from Changed finds the right name below.
        choice.Options = [.. stages.Select((name, i) => new Choice.Option(name, Enabled: i != 3))];
        (field.Hint as Label)?.Text = "Your name";
        // The exact type is compared so that classes derived from Button get no such handler.
        foreach (var button in Node.Below<Button>().Where(b => b.GetType() == typeof(Button)))
            button.Clicked += () => Tell($"Clicked: {button.Node.Name}");
        choice.Changed += index => Tell($"Chosen: {stages[index]}");
        field.Ended += text => Tell($"{(field.Submitting ? "Sent" : "Written")}: {text}");
        usable.Changed += on => Array.ForEach(locked, group => group.Interactable = on);
        // Counts from 1 to 9 and round again: 8 gives 9, and 9 gives 1. The label has to hold a
        // whole number from the start, or Parse throws.
        plus.Clicked += () => count.Text = $"{int.Parse(count.Text) % 9 + 1}";
        slider.Changed += ShowValue;
        ShowValue(slider.Value);
    }

    void ShowValue(float share)
    {
        foreach (var fill in fills)
            fill.Share = share;
        // A share of 0.25 reads 1250.
        amount.Text = $"{share * 5000:0}";
    }

    void Tell(string text)
    {
        told.Text = text;
        var toast = told.Node.Parent.Needed();
        // An earlier pop is stopped first, or two tweens would pull at the same scale when
        // messages follow quickly.
        Tween.Stop(toast);
        toast.Scale = new(.9f);
        toast.Grow(1, .2f).Ease(Ease.OutBack).On(Loop.Real);
    }
}
