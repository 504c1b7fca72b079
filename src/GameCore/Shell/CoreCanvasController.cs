using Vendral.GameCore.Features.Notifications;

namespace Vendral.GameCore.Shell;

/// <summary>The framework's own layers, above all screens. An empty one lets touches through.</summary>
public sealed class CoreCanvasController : Component
{
    public Node GameRoot { get; set; } = null!;
    public Node CoreRoot { get; set; } = null!;
    public Node ClansRoot { get; set; } = null!;

    /// <summary>Where rewards fly to their counters.</summary>
    public Node DropItemSystemsRoot { get; set; } = null!;
    public Node AlertsRoot { get; set; } = null!;
    public NotificationController Toast { get; set; } = null!;
}
