/*
 * Finds the two neighbouring colours around a share from 0 to 1 and mixes them.
 */
namespace Vendral.Engine;

/// <summary>Colours that run into each other in even steps.</summary>
public sealed class Gradient(params Colour[] colours)
{
    /// <summary>Reads "#FFF6C8 #F2502E #2B183800".</summary>
    public static Gradient Parse(string text) =>
        new([.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(Colour.Parse)]);

    public Colour At(float share)
    {
        if (colours.Length < 2)
            return colours.Length == 0 ? Colour.White : colours[0];
        var place = Math.Clamp(share, 0, 1) * (colours.Length - 1);
        // Stops one short of the last colour, so index + 1 exists: with three colours, share 1
        // gives place 2, index 1 and a full step.
        var index = Math.Min((int)place, colours.Length - 2);
        return Colour.Mix(colours[index], colours[index + 1], place - index);
    }
}
