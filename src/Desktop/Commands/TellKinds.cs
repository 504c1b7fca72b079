/*
 * Builds the "kinds" command, which either prints the content classes that match a word or writes
 * a JSON schema of them to a file. Command declares the argument and the option and hands their
 * parsed values to Run. Run opens a game context, adds the modules, creates the guide and chooses
 * one of the two outputs, and Tell prints a single kind.
 */
using System.CommandLine;

namespace Vendral.Desktop.Commands;

/// <summary>Tells authors what they can write.</summary>
static class TellKinds
{
    public static Command Command()
    {
        var word = new Argument<string>("WORD")
        {
            Description = "Only those with it in their name or family: trigger, Cooldown",
            DefaultValueFactory = _ => "",
        }.NoOption();
        var schema = new Option<string>("--schema")
        {
            Description = "Writes a JSON schema of them all, with which an editor completes content",
            HelpName = "FILE",
        };
        var command = new Command("kinds", "The classes that content can name in \"$kind\", with their members")
        {
            word,
            schema,
        };
        command.SetAction(line => Run(line.GetValue(word)!, line.GetValue(schema)));
        return command;
    }

    static int Run(string word, string? schema)
    {
        using var game = new Context(new());
        Modules.Add();
        var guide = new KindGuide();
        // A schema path wins: when both are given, the word is ignored and nothing is printed. A
        // word that finds nothing ends in an exception rather than in an empty list.
        if (schema != null)
            File.WriteAllText(schema, guide.Schema().ToJsonString());
        else if (guide.Find(word).ToList() is { Count: > 0 } found)
            found.ForEach(Tell);
        else
            throw new WrongValueException($"No kind has '{word}' in its name or family.");
        return 0;
    }

    static void Tell(KindGuide.Kind kind)
    {
        // A kind without a family is printed without the brackets.
        Console.WriteLine($"{kind.Name}{(kind.Family.Length > 0 ? $" ({kind.Family})" : "")}");
        if (kind.Summary.Length > 0)
            Console.WriteLine($"  {kind.Summary}");
        // The star marks a needed member, and a summary follows only if there is one: a needed
        // "Cost" of form "number" without a summary gives "Cost*: number".
        foreach (var member in kind.Members)
            Console.WriteLine(
                $"    {member.Name}{(member.IsNeeded ? "*" : "")}: {member.Form}"
                    + (member.Summary.Length > 0 ? $"  // {member.Summary}" : "")
            );
    }
}
