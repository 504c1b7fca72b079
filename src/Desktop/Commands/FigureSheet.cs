namespace Vendral.Desktop.Commands;

/// <summary>
/// Draws figures in their poses into one picture, read anew each time, so that an artist sees a change at once:
/// <c>sheet knight,archer:2 idle_1,attack_1@.3 120</c>. Fewer than 0 pixels let them look to the left.
/// </summary>
static class FigureSheet
{
    public static int Run(string[] args)
    {
        using var game = new Context();
        Modules.Add();
        var looks =
            args.Length > 0
                ? args[0].Split(',')
                : Assets.List(Look.Folder.TrimEnd('/'), ".json").Select(Name).Where(n => n[0] != '_').ToArray();
        var poses = args.Length > 1 ? args[1].Split(',') : ["idle_1", "run_1@.12", "attack_1@.3", "death_1@.5"];
        var pixels = args.Length > 2 && int.TryParse(args[2], out var size) ? size : 160;
        using var sheet = Sheet.Draw(looks, poses, pixels);
        Shots.Save(sheet, args.Length > 3 ? args[3] : "out/sheet.png");
        return 0;
    }

    static string Name(AssetFile file) => file.Key[Look.Folder.Length..];
}
