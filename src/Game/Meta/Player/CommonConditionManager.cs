using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Meta.Player;

public interface ICommonConditionManager
{
    /// <summary>The player has come far enough to speed battles up, or has paid for it.</summary>
    bool IsVisibleSpeedButton { get; }

    /// <summary>Its time has come, now or once: neither another balance nor lost progress takes it away again.</summary>
    bool IsOpen(Attraction attraction);
}

/// <summary>What the player meets only later in the game.</summary>
sealed class CommonConditionManager : ICommonConditionManager
{
    // asked for in every frame, so they make no garbage
    static readonly string[] names = Enum.GetNames<Attraction>();

    readonly ConditionsConfig conditions = DI.Need<HubConfig>().ConditionsConfig;
    readonly OpeningsConfig openings = DI.Need<IConfigsProvider>().GetConfig<OpeningsConfig>().Needed();
    readonly GameState state;

    public CommonConditionManager(GameState state)
    {
        this.state = state;
        DI.Add<ICommonConditionManager>(this, "core");
    }

    public bool IsVisibleSpeedButton =>
        state.ActivitiesState.Storyline.LastPassedLocation >= conditions.battleSpeedLocationIndex
        || conditions.BattleSpeedForSubscribers && state.ShopState.HasSubscription;

    public bool IsOpen(Attraction attraction)
    {
        var (storyline, opening) = (state.ActivitiesState.Storyline, openings[attraction]);
        if (
            storyline.GetPassedLevelsCount() < opening.Wins
            || storyline.BattleCount < opening.Battles
            || storyline.Act < opening.Act
        )
            return state.HubState.HasMet(names[(int)attraction]);
        state.HubState.Meet(names[(int)attraction]);
        return true;
    }
}
