using Vendral.Clans.Kit;

namespace Vendral.Clans.Landing;

/// <summary>A card for a service that no computer has. A game that offers it all the same says so at the click.</summary>
public abstract class MissingServiceCard : BaseCard
{
    protected override bool IsOffered => Core.Configuration.GPlayEnabled;

    protected override void OnClick()
    {
        Logger.Log(GetType().Name, "Not supported yet.");
        ClanTexts.Warn("CLANS_CARD_NOT_SUPPORTED");
    }
}

public sealed class StoreAchievementsCard : MissingServiceCard;

public sealed class StoreLeaderboardCard : MissingServiceCard;
