using SkiaSharp;
using Vendral.Desktop.Tours;
using Vendral.GameCore;

namespace Vendral.Desktop.Commands;

/// <summary>Draws screens into PNG files, for looking at them.</summary>
static class Shots
{
    public static int Run(string[] args)
    {
        var size = args.Select(Size).FirstOrDefault(s => s != null) ?? new Vector2(1280, 720);
        var language = args.Skip(1).FirstOrDefault(a => a is "en" or "ru");
        var name = args.Skip(1).FirstOrDefault(a => Size(a) == null && a != language) ?? "";
        var walks = Tour.All.Where(walk => walk.Name.StartsWith(name)).ToList();
        if (args.Length == 0 || walks.Count == 0)
        {
            Console.WriteLine("shots FOLDER [NAME] [WIDTHxHEIGHT] [en|ru], with a name (or its beginning) of:");
            Console.WriteLine(string.Join('\n', Tour.All.Select(walk => walk.Name)));
            return 2;
        }
        var good = true;
        foreach (var walk in walks)
            good &= Draw(args[0], walk, size, language);
        return good ? 0 : 1;
    }

    public static void Save(SKImage picture, string file)
    {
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
        var needsPicture = true;
        visit.Shot += (shot, picture) =>
        {
            needsPicture = false;
            using var image = SKImage.FromBitmap(picture);
            Save(image, Path.Combine(folder, $"{shot}.png"));
        };
        try
        {
            walk.Steps(visit);
            visit.Stage.Run(.5f);
        }
        catch (Exception e) when (e is InvalidOperationException or KeyNotFoundException or TimeoutException)
        {
            // the picture shows how far it came
            Log.Error(walk.Name, e);
            needsPicture = true;
        }
        if (needsPicture)
            visit.Shoot(walk.Name);
        foreach (var error in visit.Stage.Errors)
            Console.Error.WriteLine(error);
        return !visit.Stage.Errors.Any();
    }

    static Vector2? Size(string text) =>
        text.Split('x') is [var w, var h] && int.TryParse(w, out var width) && int.TryParse(h, out var height)
            ? new(width, height)
            : null;
}
