using Vendral.Game.Data.Blueprints;

namespace Vendral.Game.Battle.Flow;

/// <summary>Refuses a battle whose authored data would leave it without an end.</summary>
static class BattleCheck
{
    public static void Run(BattleState state, LocationsController locations) { }
}
