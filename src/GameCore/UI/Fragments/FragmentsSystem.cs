using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>Opens pages on one stack.</summary>
public sealed class FragmentsSystem(FragmentsController stack)
{
    /// <summary>Opens a page of the framework; false when there is none of this kind.</summary>
    public bool ShowFragment(Enum kind, FragmentOptions? options = null)
    {
        if (FragmentViews.Find(kind) is not { } template)
            return false;
        Show(kind, template, options);
        return true;
    }

    /// <param name="kind">Replaces an open page of the same kind.</param>
    public void Show(object kind, string template, FragmentOptions? options = null)
    {
        options ??= new();
        var fragment = Templates.Build<Fragment>(template, Scenes.Limbo);
        fragment.Inject(kind, this, options);
        stack.AddFragment(fragment);
        if (options.OpaqueControls)
            stack.Node.Get<FragmentControls>()!.SetOpaqueBackground();
    }
}

/// <summary>From which template each page is built.</summary>
static class FragmentViews
{
    static readonly Dictionary<Enum, string> templates = new()
    {
        [CoreFragmentKind.Settings] = "ui/settings/SettingsFragment",
        [CoreFragmentKind.Languages] = "ui/settings/LanguagesFragment",
        [CoreFragmentKind.DebugMode] = "ui/settings/DebugModeFragment",
    };

    public static string? Find(Enum kind)
    {
        if (templates.GetValueOrDefault(kind) is { } template)
            return template;
        Logger.Warning(nameof(FragmentsSystem), $"There is no page {kind}.");
        return null;
    }
}

/// <summary>Pages that open only while no others are there.</summary>
public enum CoreFragmentKind
{
    Settings,
    DebugMode,
    Events,
    PVPArena,
    LuckyWheel,
    Languages,
    BattlePass,
    Quests,
}

public enum PlayerFragmentKind
{
    Player,
    PlayerEdit,
}

public enum ClanFragmentKind
{
    ClanEdit,
    Player,
    ClanInfo,
    ClanTop,
    ClanJoinRequests,
    Invites,
    Support,
    ResourceRequest,
    ResourceTake,
    League,
    BattleEvent,
    PVP,
    GlobalChatIntroduce,
    Games,
    PlayerBadges,
    VersusEventMap,
    VersusEvent,
}
