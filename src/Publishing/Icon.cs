// Draws the icon that Windows shows for the program: the guard's head, in the sizes that it asks for. Publishing.targets
// calls it:
// dotnet run --file Icon.cs -- SVG ICO

#:property PublishAot=false
#:package SkiaSharp
#:package Svg.Skia
#:package SkiaSharp.NativeAssets.Linux.NoDependencies

using SkiaSharp;
using Svg.Skia;

int[] sizes = [16, 24, 32, 48, 64, 128, 256];
var head = SKRect.Create(62, 2, 128, 128);
using var svg = SKSvg.CreateFromFile(args[0]);
var pictures = sizes.Select(Draw).ToList();
using var icon = new BinaryWriter(File.Create(args[1]));
icon.Write([0, 0, 1, 0, (byte)sizes.Length, 0]);
var place = 6 + 16 * sizes.Length;
foreach (var (size, picture) in sizes.Zip(pictures))
{
    // 0 stands for 256
    icon.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
    icon.Write(picture.Length);
    icon.Write(place);
    place += picture.Length;
}
pictures.ForEach(icon.Write);

byte[] Draw(int size)
{
    using var surface = SKSurface.Create(new SKImageInfo(size, size));
    surface.Canvas.Scale(size / head.Width);
    surface.Canvas.Translate(-head.Left, -head.Top);
    surface.Canvas.DrawPicture(svg.Picture);
    using var image = surface.Snapshot();
    using var png = image.Encode(SKEncodedImageFormat.Png, 100);
    return png.ToArray();
}
