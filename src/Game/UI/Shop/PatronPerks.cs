using Vendral.Game.Meta.Labs;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop;

/// <summary>All that a patron gets. That of the laboratory is told to whom it is open.</summary>
public sealed class PatronPerks : Component
{
    readonly Node labPerk = null!;

    protected override void Enabled() => labPerk.Active = DI.Need<ILabsUpgradeManager>().IsAvailableLabButton();
}
