using System.CommandLine;
using System.CommandLine.Parsing;
using System.Globalization;

namespace Vendral.Desktop.Commands;

/// <summary>Options and arguments of the kinds that several words have.</summary>
static class CommandLine
{
    public static Option<string> Profile() =>
        new Option<string>("--profile")
        {
            Description = "Files laid over the content; \"everything\" switches on all that is off as shipped",
        }.AcceptOnlyFromAmong(Profiles.Everything);

    public static Option<int> Number(string name, string description, int usual, int least, int most = int.MaxValue) =>
        new(name)
        {
            Description = description,
            HelpName = "N",
            DefaultValueFactory = _ => usual,
            CustomParser = given => ReadNumber(given, name, least, most),
        };

    public static int ReadNumber(ArgumentResult given, string name, int least, int most)
    {
        var text = given.Tokens[0].Value;
        if (!int.TryParse(text, CultureInfo.InvariantCulture, out var number) || number < least || number > most)
            given.AddError(
                $"{name} takes a whole number from {least}{(most == int.MaxValue ? " on" : $" to {most}")}, not '{text}'."
            );
        return number;
    }

    /// <summary>An argument takes any text, so a mistyped option would pass for one.</summary>
    public static Argument<T> NoOption<T>(this Argument<T> argument)
    {
        argument.Validators.Add(given =>
        {
            if (given.Tokens.FirstOrDefault(token => token.Value.StartsWith('-')) is { } option)
                given.AddError($"Unrecognized option '{option.Value}'.");
        });
        return argument;
    }
}

/// <summary>A value of the command line names what is not there, which only the content could tell.</summary>
sealed class WrongValueException(string message) : Exception(message);
