using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Core;

/// <summary>What a game chooses of the clans. The server's address and secret are the user's <see cref="ServerSettings"/>.</summary>
public sealed partial class ClansConfiguration
{
    public string ServerApiVersion { get; init; } = "1.0.0";
    public ClanModulesConfig ModulesConfig { get; init; } = new();

    /// <summary>The landing shows the cards of these stores.</summary>
    public bool GPlayEnabled { get; init; }
    public bool AppStoreEnabled { get; init; }

    /// <summary>A click on a member opens his profile, not a menu.</summary>
    public bool ClanInfoFragmentSkipContextMenu { get; init; }

    /// <summary>The template of a strip over the landing's chat.</summary>
    public string? LandingGameSection { get; init; }

    /// <summary>The emblems from which clans choose, loaded when they are first shown.</summary>
    public static PredefinedIconsContainer ClanIcons => Context.Current.Part<Emblems>().All;

    sealed class Emblems
    {
        public readonly PredefinedIconsContainer All = new DataSet("config")
            .Get<PredefinedIconsContainer>("clan_icons")
            .Needed();
    }
}

/// <summary>Pings have no switch.</summary>
public sealed class ClanModulesConfig
{
    public bool ClanBadgesModuleEnable { get; init; }
    public bool UserBadgesModuleEnable { get; init; }
    public bool StickersModuleEnable { get; init; }
    public bool WarehouseModuleEnable { get; init; }
    public bool GlobalChatModuleEnable { get; init; } = true;
    public bool PerksModuleEnable { get; init; }
    public bool EventsModuleEnable { get; init; }
}

/// <summary>What a server may change. Each module adds its own part beside its code.</summary>
public sealed partial class ClanParams : IPurchaseConfirmation
{
    public bool PurchaseConfirmationEnabled { get; init; }
    public DearPrice? PurchaseConfirmationFrom { get; init; }

    /// <summary>In crystals.</summary>
    public double UpdatePlayerCost { get; init; }
    public double CreateClanCost { get; init; }
    public double UpdateClanCost { get; init; }

    /// <summary>Least seconds between two reports of the score, by their <see cref="UpdateImportance"/>.</summary>
    public float UpdateRequestDelay { get; init; }
    public float UpdateRequestImportantDelay { get; init; }

    /// <summary>The player may choose of which messages he is told.</summary>
    public bool EnablePushToggle { get; init; }
}
