using System.Security.Cryptography;

namespace Vendral.GameCore.Persistence;

/// <summary>The key that a player's game makes for its saves. None can be read without it, so it is kept twice.</summary>
static class SaveKeyFile
{
    const int Length = 32;

    static readonly string[] names = ["main.state.key", "main.state.lastvalidated.key"];

    public static string ReadOrCreate()
    {
        var key =
            names.Select(Files.ReadText).FirstOrDefault(IsKey) ?? RandomNumberGenerator.GetHexString(Length, true);
        foreach (var name in names.Where(n => !IsKey(Files.ReadText(n))))
            Files.Write(name, key);
        return key;
    }

    static bool IsKey(string? text) => text?.Length == Length && text.All(char.IsAsciiHexDigitLower);
}
