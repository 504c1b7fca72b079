using Vendral.Game.State;

namespace Vendral.Game.Battle.Flow;

/// <summary>The running game, as a battle and its screens see it.</summary>
public interface IGameController
{
    GameState State { get; }
    World World { get; }

    /// <param name="delta">Seconds of the frame at the time scale.</param>
    void Tick(float delta);

    void FixedTick();

    /// <summary>What brings units and their views into the battle.</summary>
    void SetPreBattleSystemsState(bool state);

    void SetBattleSystemsState(bool state);

    /// <summary>Marks every entity with the component for the end of the next pass.</summary>
    void RemoveAllEntities<T>()
        where T : struct;
}
