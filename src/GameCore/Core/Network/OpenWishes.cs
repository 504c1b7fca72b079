namespace Vendral.GameCore.Core;

/// <summary>
/// What the player has asked for and has no answer to yet. Who asks for the same again, perhaps on a page that he has left and
/// opened anew, gets the answer of the one that runs.
/// </summary>
public sealed class OpenWishes
{
    readonly Dictionary<object, Task> running = [];

    /// <param name="wish">Equal ones have one request at a time.</param>
    public async Task<T> Ask<T>(object wish, Func<Task<T>> request)
    {
        if (running.TryGetValue(wish, out var first))
            return await (Task<T>)first;
        var answer = request();
        running[wish] = answer;
        try
        {
            return await answer;
        }
        finally
        {
            running.Remove(wish);
        }
    }
}
