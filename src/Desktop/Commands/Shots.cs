/*
 * Builds the shots command, which takes walks through the game and saves the pictures made on the
 * way. Run sorts the choices into language, size and walk name, then lets Draw take the matching
 * walks, several at once, each in a Visit of its own. Draw saves each picture as the visit hands
 * it over and answers whether the visit is free of errors; a walk with errors makes the exit code
 * 1, while the others go on.
 */
using System.Collections.Concurrent;
using System.CommandLine;
using SkiaSharp;
using Vendral.Desktop.Tours;
using Vendral.GameCore;

namespace Vendral.Desktop.Commands;

/// <summary>Draws screens into PNG files, for looking at them.</summary>
static class Shots
{
    const int LeastPixels = 16;
    const int MostPixels = 8192;

    public static Command Command()
    {
        var folder = new Argument<string>("folder") { Description = "Where the pictures go" }.NoOption();
        var choices = new Argument<string[]>("choices")
        {
            Description = $"[NAME] [WIDTHxHEIGHT] [en|ru], with the name (or its beginning) of a walk: {Names}",
        }.NoOption();
        var profile = CommandLine.Profile();
        var command = new Command("shots", "Pictures of screens, without a window") { folder, choices, profile };
        command.SetAction(line =>
            Run(line.GetRequiredValue(folder), line.GetValue(choices) ?? [], line.GetValue(profile))
        );
        return command;
    }

    static string Names => string.Join(", ", Tour.All.Select(walk => walk.Name));

    /// <param name="profile">For the walks that need none of their own.</param>
    static int Run(string folder, string[] choices, string? profile)
    {
        // The choices may come in any order, as each is known by its form: ru is a language,
        // 800x600 starts with a digit and so is a size, and what is left is the walk.
        var language = One(choices.Where(choice => choice is "en" or "ru"), "language");
        var sizeText = One(choices.Where(choice => choice is [>= '0' and <= '9', ..]), "size");
        var name = One(choices.Where(choice => choice != language && choice != sizeText), "walk") ?? "";
        var size = sizeText == null ? new(1280, 720) : Size(sizeText);
        // An empty name is the beginning of every name, so without one all walks are taken. Upper
        // and lower case count.
        var walks = Tour.All.Where(walk => walk.Name.StartsWith(name, StringComparison.Ordinal)).ToList();
        if (walks.Count == 0)
            throw new WrongValueException($"There is no walk '{name}', only {Names}.");
        Directory.CreateDirectory(folder);
        var failed = 0;
        // Without buffering a worker takes one walk at a time, so that none holds back walks while
        // another is idle. With 8 processors 4 walks run at once, with 1 still one.
        Parallel.ForEach(
            Partitioner.Create(walks, EnumerablePartitionerOptions.NoBuffering),
            // the other processors are for the work that the games wait for
            new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
            walk =>
            {
                if (!Draw(folder, walk with { Profile = walk.Profile ?? profile }, size, language))
                    Interlocked.Increment(ref failed);
            }
        );
        return failed == 0 ? 0 : 1;
    }

    public static void Save(SKImage picture, string file)
    {
        // A bare sheet.png has no folder in its path; GetFullPath gives it one.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        Console.WriteLine(file);
    }

    /// <summary>Answers whether nothing went wrong on the way.</summary>
    static bool Draw(string folder, Walk walk, Vector2 size, string? language)
    {
        using var visit = new Visit(size, profile: walk.Profile);
        if (language != null)
            VNGC.Localization.CurrentLanguageCode = language;
        // Stays true for a walk that shoots nothing and is set again for one that breaks off;
        // either gets a last picture under the walk's own name.
        var needsPicture = true;
        visit.Shot += (shot, picture) =>
        {
            needsPicture = false;
            using var image = SKImage.FromBitmap(picture);
            Save(image, Path.Combine(folder, $"{shot}.png"));
        };
        try
        {
            walk.Take(visit);
        }
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException))
        {
            // the picture shows how far it came
            Log.Error(walk.Name, e);
            needsPicture = true;
        }
        if (needsPicture)
            visit.Shoot(walk.Name);
        foreach (var error in visit.Errors)
            Console.Error.WriteLine($"{walk.Name}: {error}");
        return !visit.Errors.Any();
    }

    /// <summary>
    /// Two values are refused even when they are equal, such as en en; none gives null.
    /// </summary>
    static string? One(IEnumerable<string> given, string what) =>
        given.Count() > 1
            ? throw new WrongValueException($"One {what} at a time, not '{string.Join("' and '", given)}'.")
            : given.FirstOrDefault();

    /// <summary>
    /// A side that is no number counts as 0 and so falls below the least, and the pattern needs
    /// exactly two sides: 800x600 passes, while 800, 800x and 800x600x2 do not.
    /// </summary>
    static Vector2 Size(string text) =>
        text.Split('x').Select(side => int.TryParse(side, out var pixels) ? pixels : 0).ToArray()
            is [>= LeastPixels and <= MostPixels and var width, >= LeastPixels and <= MostPixels and var height]
            ? new(width, height)
            : throw new WrongValueException(
                $"A size is WIDTHxHEIGHT, each from {LeastPixels} to {MostPixels}, not '{text}'."
            );
}
