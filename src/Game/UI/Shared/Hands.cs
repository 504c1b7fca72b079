namespace Vendral.Game.UI.Shared;

/// <summary>
/// The player's, of whom a battle asks much. What comes over it by itself waits until they are free, or it would take the
/// click with which he places a card.
/// </summary>
static class Hands
{
    /// <summary>Seconds between the clicks of one move, and between quick moves.</summary>
    const float Beat = .8f;

    /// <summary>Seconds for which a pointer stands still that is not on its way to a card.</summary>
    const float Halt = .2f;

    /// <summary>Seconds after the last click from which a pointer that never stands still is not on its way either.</summary>
    const float Stroll = 2;

    public static bool AreFree => Input.Rest > (Input.Stillness > Halt ? Beat : Stroll);
}
