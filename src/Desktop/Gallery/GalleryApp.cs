using Vendral.GameCore.Core;

namespace Vendral.Desktop.Gallery;

/// <summary>Starts as the game will, and then shows the gallery in its place.</summary>
public sealed class GalleryApp : AppController
{
    protected override Task<AsyncResult<IGameAdapter>> InitGame() =>
        Task.FromResult(default(AsyncResult<IGameAdapter>));

    protected override Task<AsyncResult> LaunchGame()
    {
        Templates.Build("ui/gallery/Gallery");
        return Task.FromResult(default(AsyncResult));
    }
}
