using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Roulette;

/// <summary>The game's side of the roulette. What it takes or grants, it saves at the end of that frame.</summary>
public interface IRouletteAdapter
{
    /// <summary>False for a reward that only a newer version of the game can show and grant.</summary>
    bool Knows(RouletteReward reward);

    bool CanTakeMainReward(RouletteReward reward);

    /// <param name="spinCount">Without the spin that is being paid out.</param>
    void TakeReward(RouletteReward reward, int spinCount, RouletteRewardSource source);

    PDouble GetTickets();
    PDouble GetHardCurrency();

    /// <summary>A player who has too few is told so.</summary>
    bool TakeTickets(int amount);

    /// <summary>Where crystals are bought.</summary>
    void ShowStore();

    /// <summary>Starts a season, if one is due.</summary>
    void CheckSeasons();

    /// <summary>The free first spin was made.</summary>
    bool ShownTutorial();
    void SetShownTutorial();

    /// <summary>The game shows nothing of what it grants until the answer is disposed.</summary>
    IDisposable KeepRewardsSecret();

    /// <summary>A cell has passed the pointer.</summary>
    void PlayClack();
}

public enum RouletteRewardSource
{
    None = -1,
    Tickets = 1,
    Crystals = 2,
    Tutorial = 3,
    Chest = 4,
}
