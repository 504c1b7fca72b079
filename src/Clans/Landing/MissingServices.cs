using Vendral.Clans.Kit;

namespace Vendral.Clans.Landing;

/// <summary>A card for a service that no computer has. A game that offers it all the same says so at the click.</summary>
public abstract class MissingServiceCard : BaseCard
{
    protected override bool IsOffered => false;

    protected override void OnClick() => MissingService.Report(this);
}

public sealed class FlyHistoryCard : MissingServiceCard;

public sealed class GameCenterCard : MissingServiceCard;

public sealed class GlobalChatCard : MissingServiceCard;

public sealed class SocialFriendsCard : MissingServiceCard;

public sealed class StoreAchievementsCard : MissingServiceCard
{
    protected override bool IsOffered => Core.Configuration.GPlayEnabled;
}

public sealed class StoreLeaderboardCard : MissingServiceCard
{
    protected override bool IsOffered => Core.Configuration.GPlayEnabled;
}

public sealed class LeaguesTabButton : BaseTabButton
{
    protected override bool IsOffered => false;

    protected override void OnClick() => MissingService.Report(this);
}

static class MissingService
{
    public static void Report(Shortcut shortcut)
    {
        Logger.Log(shortcut.GetType().Name, "Not supported yet.");
        ClanTexts.Warn("CLANS_CARD_NOT_SUPPORTED");
    }
}
