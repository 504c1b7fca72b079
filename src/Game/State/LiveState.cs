using System.Text.Json.Nodes;

namespace Vendral.Game.State;

/// <summary>What the game itself remembers of the framework's events.</summary>
public sealed class LiveState : BaseState
{
    const string PassBattleKey = "pass_battle";
    const string RouletteTutorialKey = "roulette_tutorial";
    const string CalendarOpenedKey = "calendar_opened";
    const int Never = -1;

    public override string Key => "live";

    /// <summary>The season pass for which the present battle is fought; 0 for none.</summary>
    public int PassBattle { get; set; }

    /// <summary>The carousel's free spin was made.</summary>
    public bool RouletteTutorial { get; set; }

    /// <summary>The day of play time on which the calendar was last seen.</summary>
    public int CalendarOpened { get; set; } = Never;

    public override void ReadSaveData(JsonNode data)
    {
        PassBattle = data.Int(PassBattleKey);
        RouletteTutorial = data.Bool(RouletteTutorialKey);
        CalendarOpened = data.Int(CalendarOpenedKey, Never);
    }

    public override void CreateSaveData(JsonObject data)
    {
        data[PassBattleKey] = PassBattle;
        data[RouletteTutorialKey] = RouletteTutorial;
        data[CalendarOpenedKey] = CalendarOpened;
    }
}
