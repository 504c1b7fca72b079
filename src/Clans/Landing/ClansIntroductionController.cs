using Vendral.Clans.Wire;

namespace Vendral.Clans.Landing;

/// <summary>Shows a player who never had a clan those that would suit him, once.</summary>
public sealed class ClansIntroductionController : LandingPiece
{
    readonly float openTopDelay = .4f;

    static bool IsDue => Core.State is { Registered: true, UserStatus: UserStatus.NoClan, ClansIntroduced: false };

    public void CheckIntroduction()
    {
        if (IsDue)
            Tween.Later(this, openTopDelay, OpenRecommendations).On(Loop.Real);
    }

    void OpenRecommendations()
    {
        if (!IsDue)
            return;
        Core.IntroduceClans();
        FragmentsSystem.ShowRecommendedClans();
    }
}
