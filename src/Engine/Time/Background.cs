namespace Vendral.Engine;

/// <summary>
/// Short work on other threads that the game waits for. A window lets its frames go on meanwhile. A <see cref="Stage"/>
/// lets the work end before its next frame, so a story takes the same frames however busy the computer is.
/// </summary>
public static class Background
{
    static List<Task> Running => Context.Current.Part<Noted>().Tasks;

    /// <summary>Answers in a later frame.</summary>
    public static Task<T> Run<T>(Func<T> work) => Await(Task.Run(work));

    /// <summary>Answers in a later frame.</summary>
    /// <param name="work">Must not need the game's thread to end.</param>
    public static async Task<T> Await<T>(Task<T> work)
    {
        Note(work);
        // a stage wakes before the other thread has handed the result on, and could run many frames meanwhile
        do await Task.Yield();
        while (!work.IsCompleted);
        return await work;
    }

    /// <param name="work">Must not need the game's thread to end.</param>
    public static void Note(Task work)
    {
        Running.RemoveAll(static task => task.IsCompleted);
        Running.Add(work);
    }

    /// <summary>A failure is left to who awaits the work.</summary>
    internal static void Finish()
    {
        foreach (var task in Running)
            Task.WaitAny(task);
        Running.Clear();
    }

    sealed class Noted
    {
        public readonly List<Task> Tasks = [];
    }
}
