namespace Vendral.GameCore.UI.Fragments;

/// <summary>Numbers the kinds of all families through, since a stack holds one page of each number.</summary>
public static class FragmentKindUtils
{
    public static int GetCoreFragmentsCount() => (int)CoreFragmentKind.FragmentsCount;

    public static int GetPlayerFragmentsCount() => (int)PlayerFragmentKind.FragmentsCount;

    public static int GetClansFragmentsCount() => (int)ClanFragmentKind.FragmentsCount;

    /// <summary>The kinds of any other enumeration, such as the game's own, come behind the framework's.</summary>
    public static int GetFragmentId(Enum kind) =>
        Convert.ToInt32(kind)
        + kind switch
        {
            CoreFragmentKind => 0,
            PlayerFragmentKind => GetCoreFragmentsCount(),
            ClanFragmentKind => GetCoreFragmentsCount() + GetPlayerFragmentsCount(),
            _ => GetCoreFragmentsCount() + GetPlayerFragmentsCount() + GetClansFragmentsCount(),
        };
}

/// <summary>A page of the framework itself.</summary>
public abstract class CoreFragment : Fragment
{
    public abstract CoreFragmentKind Kind { get; }

    public override int FragmentId => FragmentKindUtils.GetFragmentId(Kind);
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
    FragmentsCount,
}

public enum PlayerFragmentKind
{
    Player,
    PlayerEdit,
    FragmentsCount,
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
    FragmentsCount,
}
