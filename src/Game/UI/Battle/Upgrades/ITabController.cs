using R3;

namespace Vendral.Game.UI.Battle.Upgrades;

/// <summary>One of several lists that share a panel. Their page shows the one whose tab was pressed.</summary>
public interface ITabController
{
    Observable<ITabController> OnSelect { get; }

    void Switch(bool isActive);
}
