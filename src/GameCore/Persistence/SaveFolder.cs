namespace Vendral.GameCore.Persistence;

/// <summary>What must hold for the player's folder before his save is touched. Each fails with an exception.</summary>
static class SaveFolder
{
    /// <summary>Many times what a save needs.</summary>
    const int Room = 64 * 1024;

    /// <summary>Nobody shall play for an hour to learn then that nothing was kept.</summary>
    public static void CheckRoom()
    {
        Files.Write("room", new byte[Room]);
        Files.Delete("room");
    }

    /// <summary>Keeps other running games from it until this one ends, in whatever way.</summary>
    public static void Claim()
    {
        if (Files.Store.OnDisk)
            Context.Current.Part<Held>().File ??= Files.Store.Hold("in-use");
    }

    sealed class Held : IDisposable
    {
        public IDisposable? File;

        public void Dispose() => File?.Dispose();
    }
}
