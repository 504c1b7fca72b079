using System.Security.Cryptography;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Persistence;

/// <summary>What must hold for the player's folder before his save is touched.</summary>
static class SaveFolder
{
    const string RoomFile = "room";

    /// <summary>Many times what a save needs.</summary>
    const int Room = 64 * 1024;

    /// <summary>Nobody shall play for an hour to learn then that nothing was kept.</summary>
    public static void CheckRoom() => KeepRoom(Files.Store);

    /// <summary>A disk that fills up during play has room for a save all the same. Any thread may call.</summary>
    public static void KeepRoom(FileStore files)
    {
        // some disks keep no zeros
        if (files.OnDisk && !files.Exists(RoomFile))
            files.Write(RoomFile, RandomNumberGenerator.GetBytes(Room), unfinished: $"{RoomFile}.new");
    }

    /// <summary>False when none was kept.</summary>
    public static bool GiveRoom(FileStore files)
    {
        if (!files.Exists(RoomFile))
            return false;
        files.Delete(RoomFile);
        return true;
    }

    /// <summary>Keeps other running games from it until this one ends, in whatever way.</summary>
    public static Task<AsyncResult> Claim()
    {
        if (!Files.Store.OnDisk)
            return Task.FromResult<AsyncResult>(default);
        try
        {
            Context.Current.Part<Held>().File ??= Files.Store.Hold("in-use");
        }
        catch (UnauthorizedAccessException e)
        {
            // no other game has it: the file is another user's
            Logger.Warning(nameof(SaveFolder), e.Message);
        }
        catch (IOException e)
        {
            return Task.FromResult(AsyncResult.Failure(-1, e.Message));
        }
        return Task.FromResult<AsyncResult>(default);
    }

    sealed class Held : IDisposable
    {
        public IDisposable? File;

        public void Dispose() => File?.Dispose();
    }
}
