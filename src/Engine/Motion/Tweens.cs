namespace Vendral.Engine;

/// <summary>Moves all tweens of the game, in the order in which they were made.</summary>
sealed class Tweens
{
    public readonly List<Tween> Running = [];

    public Tweens() => Loop.At(FrameStep.Tweens, Step);

    void Step()
    {
        // those that a call makes meanwhile belong to this frame, too
        for (var i = 0; i < Running.Count; i++)
        {
            var tween = Running[i];
            if (tween.Over || tween.IsPart)
                continue;
            try
            {
                tween.Step();
            }
            catch (Exception e)
            {
                Log.Error($"{tween}", e);
                tween.Fail();
            }
        }
        Running.RemoveAll(static t => t.Over || t.IsPart);
    }
}
