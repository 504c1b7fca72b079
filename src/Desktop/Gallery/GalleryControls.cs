namespace Vendral.Desktop.Gallery;

/// <summary>Gives the controls something to choose from.</summary>
public sealed class GalleryControls : Component
{
    readonly Choice choice = null!;
    readonly Field field = null!;

    protected override void Created()
    {
        choice.Options =
        [
            .. new[]
            {
                "Tin Meadow",
                "Maple Fair",
                "Thorn Deep",
                "Frost Gallery",
                "Gilded Dunes",
                "Lantern Garden",
            }.Select((name, i) => new Choice.Option(name, i != 3)),
        ];
        (field.Hint as Label)?.Text = "Your name";
    }
}
