namespace Vendral.Game.Data;

/// <summary>What happens in the game that a tutorial waits for, or that a step of it does.</summary>
public enum TutorialTriggerKey
{
    None = 0,
    StartBattle = 1,
    EnableInterface = 2,
    DisableInterface = 3,
    OpenRout = 4,
    WinBattle = 5,
    LoseBattle = 6,
    Timer = 7,
    OpenHeroScreen = 8,
    SelectFighter = 9,
    SelectLine = 10,
    SelectChest = 11,
    SelectSoldier = 12,
    OpenHeroInfoScreen = 13,
    UpgradeHero = 14,

    // what the hints of the first battles point at
    SpendIron = 15,
    TapDrop = 16,
    UseUltimate = 17,
    SelectObstacle = 18,
    ShowBuildingPoint = 19,
    ShowWave = 20,
    ShowSpeed = 21,

    /// <summary>The choice of bonuses shows its hint itself.</summary>
    PickBonus = 22,
    ShowBomb = 23,
}

public static class TutorialTriggerKeyExtensions
{
    extension(TutorialTriggerKey key)
    {
        /// <summary>As an event it is the click of a button that some screen has.</summary>
        public bool IsButton => key >= TutorialTriggerKey.OpenHeroScreen;
    }
}
