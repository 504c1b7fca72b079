using Vendral.Game.UI.Hub;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Debug;

/// <summary>The developers' tools between battles.</summary>
public sealed class DebugHubCanvas : PageCanvas
{
    public override async Task Init()
    {
        await base.Init();
        DebugControl.InitAll(Node);
    }
}

/// <summary>The developers' tools in a battle.</summary>
public sealed class DebugCanvas : WindowCanvas
{
    public override async Task Init()
    {
        await base.Init();
        DebugControl.InitAll(Node);
    }
}
