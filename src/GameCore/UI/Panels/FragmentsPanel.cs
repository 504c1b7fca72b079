namespace Vendral.GameCore.UI.Panels;

/// <summary>Holds the pages of the framework, and goes with the last one.</summary>
public sealed class FragmentsPanel : CorePanel
{
    protected override void InjectFinished() => fragmentsController.Needed().Closed += Hided;

    /// <summary>Comes here only before a page listens, or after the last one: the panel itself goes with them.</summary>
    protected override bool ProcessBackPress()
    {
        CloseCurrentFragment();
        return true;
    }
}

sealed class FragmentsPanelScreens : ISubjectScreens
{
    /// <summary>It is the opening of a page that decides about the flag.</summary>
    public void AddTo(ScreenTables tables) =>
        tables.Panel<FragmentsPanel>("ui/fragments/FragmentsPanel", ShownFlag.Untouched);
}
