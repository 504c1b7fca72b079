using System.Text;
using System.Text.Json.Nodes;

namespace Vendral.Engine;

/// <summary>
/// The player's files. Paths are relative to <see cref="User"/> or absolute below it; others are refused. Without a
/// user folder everything stays in memory and behaves the same.
/// </summary>
public static class Files
{
    /// <summary>The same files for work on other threads, which have no game of their own.</summary>
    public static FileStore Store => Context.Current.Part<Held>().Store;

    /// <summary>The folder of the player's files; a mere name while they are kept in memory.</summary>
    public static string User => Store.Root;

    public static bool Exists(string path) => Store.Exists(path);

    /// <summary>The whole file, or null where there is none.</summary>
    public static byte[]? Read(string path) => Store.Read(path);

    public static string? ReadText(string path) =>
        Store.Read(path) is { } bytes ? Encoding.UTF8.GetString(bytes) : null;

    /// <summary>
    /// The JSON object in a file, empty where there is no file. A damaged file is renamed, so that nothing writes over
    /// it: somebody may have edited it, and made only a slip. One that cannot be read at present is left alone.
    /// </summary>
    public static JsonObject ReadJson(string path)
    {
        byte[]? content;
        try
        {
            content = Store.ReadOrSpare(path);
        }
        catch (UnreadableFileException e)
        {
            Log.Warn(nameof(Files), e.Message);
            return [];
        }
        if (content == null)
            return [];
        if (Json.TryParse(Encoding.UTF8.GetString(content), out var document))
            return document;
        Log.Warn(nameof(Files), $"{path} cannot be read and begins anew. It is kept as {path}.damaged.");
        Try(nameof(Files), () => Move(path, $"{path}.damaged"));
        return [];
    }

    /// <summary>Replaces a file as one step: after a crash it holds the old content or the new one.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content) => Store.Write(path, content);

    public static void Write(string path, string text) => Store.Write(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Writes behind what a file holds, for logs: a crash may cost the last lines.</summary>
    public static void Append(string path, string text) => Store.Append(path, Encoding.UTF8.GetBytes(text));

    /// <summary>Removes a file, or a folder with all in it; nothing happens where there is none.</summary>
    public static void Delete(string path) => Store.Delete(path);

    /// <summary>Renames a file, over another one if need be.</summary>
    public static void Move(string from, string to) => Store.Move(from, to);

    /// <summary>
    /// For files that the game can do without: one that cannot be read, written or removed is only logged. Answers whether
    /// it went well.
    /// </summary>
    public static bool Try(string who, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn(who, e.Message);
            return false;
        }
    }

    /// <summary>All files below a folder, as paths relative to <see cref="User"/> with "/" between names.</summary>
    public static IReadOnlyList<string> List(string folder = "") => Store.List(folder);

    sealed class Held
    {
        public readonly FileStore Store = Context.Current.Setup.Files ?? new(Context.Current.Setup.User);
    }
}
