using System.Security.Cryptography;
using System.Text;

namespace Vendral.Server;

/// <summary>
/// What was answered last. A signed command that comes again, because its answer was lost, is not carried out a second time
/// but answered as it was, be it with a no. The game repeats one within its time-out and never after its own end, so this
/// need not outlast the program.
/// </summary>
sealed class Answers
{
    const int Most = 500;

    readonly Dictionary<string, string> byCommand = [];
    readonly Queue<string> inOrder = [];

    /// <summary>
    /// Names a command by all that was sent with it, for a signature covers only ids, and two players may draw the same random
    /// key.
    /// </summary>
    public static string NameOf(string command, string fields, Dictionary<string, byte[]> files)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes($"{command}?{fields}"));
        foreach (var file in files.Values)
            hash.AppendData(file);
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>Null for a command that is new.</summary>
    public string? Find(string name) => byCommand.GetValueOrDefault(name);

    public void Add(string name, string answer)
    {
        byCommand[name] = answer;
        inOrder.Enqueue(name);
        if (inOrder.Count > Most)
            byCommand.Remove(inOrder.Dequeue());
    }
}
