using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Screens;

/// <summary>From which templates the framework's windows and pages are built.</summary>
public sealed class CoreScreensConfiguration
{
    public CorePanels CorePanels { get; init; } = new();
    public CoreFragments CoreFragments { get; init; } = new();

    /// <summary>Pages of the game.</summary>
    public ExternalFragments ExternalFragments { get; init; } = new();
}

public sealed class CorePanels
{
    public string FragmentsPanel { get; init; } = "ui/fragments/FragmentsPanel";
}

/// <summary>A page without a template does not open.</summary>
public sealed class CoreFragments
{
    public string Settings { get; init; } = "ui/settings/SettingsFragment";
    public string DevMode { get; init; } = "ui/settings/DebugModeFragment";
    public string Languages { get; init; } = "ui/settings/LanguagesFragment";
    public string PvpArena { get; init; } = "";
    public string Events { get; init; } = "";
    public string BattlePass { get; init; } = "";
    public string Quests { get; init; } = "";

    public string? Find(CoreFragmentKind kind)
    {
        var template = kind switch
        {
            CoreFragmentKind.Settings => Settings,
            CoreFragmentKind.DebugMode => DevMode,
            CoreFragmentKind.Languages => Languages,
            CoreFragmentKind.PVPArena => PvpArena,
            CoreFragmentKind.Events => Events,
            CoreFragmentKind.BattlePass => BattlePass,
            CoreFragmentKind.Quests => Quests,
            _ => "",
        };
        return template.Length > 0 ? template : null;
    }
}
