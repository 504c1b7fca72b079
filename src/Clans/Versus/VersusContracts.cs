using System.Text.Json.Nodes;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Versus;

/// <summary>What a game brings to the versus event: its battle, its map and its chests.</summary>
public interface IVersusEventGameModule
{
    /// <summary>The event has begun to run.</summary>
    void OnEventExecuted();

    /// <summary>Leads the player from the map into a battle. Its result goes to <see cref="VersusEvent.SendBattleFinished"/>.</summary>
    Task<AsyncResult> TryStartBattle(int pointId, IVersusGeneratedEventState generatedEventState);

    /// <summary>He is back from it, and the event has been asked anew.</summary>
    void BattleEndConfirmSuccess(VersusEventData versusEventData);

    /// <summary>
    /// Grants all of it within the call, so that the same save has the goods and the mark that they were paid.
    /// </summary>
    void ApplyReward(IReadOnlyList<IVersusEventRewardConfig> eventRewardBase);

    /// <summary>For an event that the player has not seen before.</summary>
    Task<AsyncResult<IVersusGeneratedEventState>> GenerateEvent();

    /// <summary>For an event that goes on, before it is read from the save.</summary>
    IVersusGeneratedEventState CreateStateInstance();

    /// <param name="place">Of the player's clan, from 1.</param>
    IVersusEventChest GetChestByPlace(int place);

    IVersusEventMapPoint? GetPointById(int id);
    bool CanAttackPoint(IVersusEventMapPoint point);

    /// <summary>Why he cannot attack it, in his language.</summary>
    string GetAttackRestrictLocalized(IVersusEventMapPoint point);

    string GetMapPointLocalization(IVersusEventMapPoint point);
}

public interface IVersusEventConfig
{
    /// <summary>Seconds for which a point is left alone after a win.</summary>
    int BattleDelayTimer { get; }

    /// <summary>How often a failed request for the standings is repeated at once.</summary>
    int GetInfoRepeatCounter { get; }

    /// <summary>In crystals, for the first, second… time that the energy is filled in one event.</summary>
    IReadOnlyList<double> TimeEnergyRestorePrices { get; }
}

public interface IVersusEventMapPoint
{
    /// <summary>From 1.</summary>
    int Id { get; }
    bool IsBossPoint { get; }

    /// <summary>Chooses its look.</summary>
    string Type { get; }

    /// <summary>What the game asks of those who attack it.</summary>
    double RestrictValue { get; }
}

public interface IVersusEventChest
{
    int ClanPlace { get; }
    IReadOnlyList<IVersusEventRewardConfig> Rewards { get; }
}

/// <summary>One thing in a chest. What it is only the game knows.</summary>
public interface IVersusEventRewardConfig
{
    /// <summary>Chooses its look.</summary>
    string Type { get; }
}

/// <summary>What a game has drawn for one event and keeps until its end.</summary>
public interface IVersusGeneratedEventState
{
    JsonNode ToJson();

    void FromJson(JsonNode? data);
}
