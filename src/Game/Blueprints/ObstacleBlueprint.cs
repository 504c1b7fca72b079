using Vendral.Game.Battle.Components;
using Vendral.Game.Data;

namespace Vendral.Game.Blueprints;

/// <summary>An obstacle; its first <see cref="ObstacleComponent"/> says of which kind.</summary>
[Kind("ObstacleBlueprint", List = "components")]
public sealed class ObstacleBlueprintData : EcsBlueprintData
{
    public ObstacleType Type =>
        GetComponent<ObstacleComponent>()?.Type
        ?? throw new InvalidOperationException($"The obstacle {Title} ({Id}) does not say its kind.");
}
