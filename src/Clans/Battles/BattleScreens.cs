using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Battles;

sealed class BattleScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) =>
        tables.Fragment<BattleEventFragment>(
            ClanFragmentKind.BattleEvent,
            "ui/clans/battle/Battle",
            _ => ClanCore.Current.State.EventsCore?.IsEventSupported(EventType.Battle) != false
        );
}

public static class BattleOpenings
{
    /// <summary>False where the game has no clan battles.</summary>
    public static bool ShowBattleEvent(this FragmentsSystem pages) => pages.ShowFragment(ClanFragmentKind.BattleEvent);
}
