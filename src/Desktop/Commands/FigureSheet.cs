/*
 * Builds the sheet command, which draws the chosen looks in the chosen poses into one picture
 * file. Draw opens a game, checks the names of looks and animations against the content, then
 * hands the texts unchanged to Sheet.Draw and saves the result with Shots.Save. A wrong value ends
 * in a WrongValueException before the file is written.
 */
using System.CommandLine;

namespace Vendral.Desktop.Commands;

/// <summary>
/// Draws figures in their poses into one picture, read anew each time, so that an artist sees a change at once:
/// <c>sheet knight,archer:2 idle_1,attack_1@.3 120</c>. Fewer than 0 pixels let them look to the left.
/// </summary>
static class FigureSheet
{
    const int MostPixels = 1024;

    public static Command Command()
    {
        var looks = new Argument<string>("looks")
        {
            Description = "With a skin if need be: guard,castle:2; all when left out",
            Arity = ArgumentArity.ZeroOrOne,
        }.NoOption();
        var poses = new Argument<string>("poses")
        {
            Description = "Animations, each with a time in seconds",
            DefaultValueFactory = _ => "idle_1,run_1@.12,attack_1@.3,death_1@.5",
        }.NoOption();
        var pixels = new Argument<int>("pixels")
        {
            Description = "Of one figure; fewer than 0 let it look to the left",
            DefaultValueFactory = _ => 160,
            CustomParser = given => CommandLine.ReadNumber(given, "pixels", -MostPixels, MostPixels),
        };
        var file = new Argument<string>("file") { DefaultValueFactory = _ => "out/sheet.png" }.NoOption();
        var command = new Command("sheet", "Figures in rows, poses in columns") { looks, poses, pixels, file };
        command.SetAction(line =>
            Draw(
                line.GetValue(looks)?.Split(','),
                line.GetRequiredValue(poses).Split(','),
                line.GetValue(pixels),
                line.GetRequiredValue(file)
            )
        );
        return command;
    }

    static void Draw(string[]? looks, string[] poses, int pixels, string file)
    {
        // The parser lets 0 through, as it lies between -1024 and 1024, so it is refused here,
        // before any content is read.
        if (pixels == 0)
            throw new WrongValueException("A figure needs more than 0 pixels.");
        using var game = new Context();
        Modules.Add();
        var all = Assets.List(Look.Folder.TrimEnd('/'), ".json").Select(Name).ToList();
        // Names with a leading underscore are left out only of this full list; one that is given
        // by name passes the next check.
        looks ??= [.. all.Where(name => name[0] != '_')];
        // Only the part before the colon is looked up: castle:2 is sought as castle.
        if (looks.FirstOrDefault(look => !all.Contains(look.Split(':')[0])) is { } unknown)
            throw new WrongValueException($"There is no look '{unknown}'.");
        // one that only other figures have is no mistake: a castle stands still where the others run
        foreach (var animation in poses.Select(pose => pose.Split('@')[0]))
            if (
                !all.Any(name =>
                    name[0] != '_' && Assets.Load<Look>(Look.Folder + name)?.Animations.Contains(animation) == true
                )
            )
                throw new WrongValueException($"There is no animation '{animation}'.");
        // Skins and times have not been checked so far, so an ArgumentException or FormatException
        // from the drawing is told as a wrong value too.
        try
        {
            using var sheet = Sheet.Draw(looks, poses, pixels);
            Shots.Save(sheet, file);
        }
        catch (Exception e) when (e is ArgumentException or FormatException)
        {
            throw new WrongValueException(e.Message);
        }
    }

    /// <summary>
    /// Cuts the folder off the key, so that Look.Folder + name is the key again, with which Draw
    /// loads the look.
    /// </summary>
    static string Name(AssetFile file) => file.Key[Look.Folder.Length..];
}
