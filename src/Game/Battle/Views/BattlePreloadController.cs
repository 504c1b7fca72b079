using Vendral.Game.Battle.Flow;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Makes ready behind the curtain what a battle will show. Found in the root "core".</summary>
public sealed class BattlePreloadController : BaseController
{
    public override void Init() => DI.Add(this, "core");

    /// <summary>For the battle that is described.</summary>
    public Task Preload() => Task.CompletedTask;
}
