namespace Vendral.GameCore.Features.Chronometer;

/// <summary>Nothing lasts longer than it does.</summary>
public static class Deadline
{
    /// <summary>
    /// An end that comes from a save, or the latest that it can be from now on: one that lies further ahead was written in a
    /// time that has proved wrong, and would hold up the player until then.
    /// </summary>
    /// <param name="longest">How long it can last as a whole; 0 for a moment that is past.</param>
    public static long Within(long end, long now, long longest) =>
        end > now && end - now > longest ? now + longest : end;
}
