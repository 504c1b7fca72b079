using SkiaSharp;
using Vendral.Desktop.Gallery;
using Vendral.GameCore.Core;

// a first way to see pages; the window's commands replace it
using var stage = new Stage();
Templates.Know(typeof(GalleryCanvas).Assembly);
GameCoreContent.Register();
var folder = args.Length > 0 ? args[0] : "out";
Directory.CreateDirectory(folder);
Templates.Build("ui/gallery/Gallery");
foreach (var page in GalleryCanvas.Pages)
{
    stage.Click($"tabs/{page}");
    stage.Run(.3f);
    using var picture = stage.Picture();
    using var data = picture.Encode(SKEncodedImageFormat.Png, 90);
    File.WriteAllBytes(Path.Combine(folder, page + ".png"), data.ToArray());
}
foreach (var line in stage.Lines)
    Console.WriteLine(line);
