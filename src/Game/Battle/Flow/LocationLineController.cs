using Vendral.Game.Battle.Views;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// One lane. The two castle points are named from where they lead: the player's castle stands at that of the enemy, on
/// the left, and the enemy's at that of the player.
/// </summary>
public sealed class LocationLineController : Component
{
    readonly Node playerCastlePoint = null!;
    readonly Node enemyCastlePoint = null!;
    readonly Box enemySpawnArea = null!;
    readonly Box playerSpawnArea = null!;
    readonly Node[] buildingPoints = [];
    readonly Box lineCollider = null!;
    readonly HeldGround heldGround = null!;

    public Node PlayerCastlePoint => playerCastlePoint;
    public Node EnemyCastlePoint => enemyCastlePoint;

    /// <summary>Where units begin of which nobody said where.</summary>
    public Box EnemySpawnArea => enemySpawnArea;
    public Box PlayerSpawnArea => playerSpawnArea;

    /// <summary>Where cards are placed and obstacles lie, the one next to the player's castle first.</summary>
    public IReadOnlyList<Node> BuildingPoints => buildingPoints;

    /// <summary>All that counts as the lane for a tap.</summary>
    public Box LineCollider => lineCollider;
    public HeldGround HeldGround => heldGround;

    /// <summary>An enemy nears the player's castle, and no figure stands in his way, at most a tower.</summary>
    public bool IsOpen { get; set; }

    /// <summary>Brings the enemy's castle nearer by so much, and the building points closer together.</summary>
    public void Shorten(float by)
    {
        playerCastlePoint.Place -= new Vector2(by, 0);
        enemySpawnArea.Node.Place -= new Vector2(by, 0);
        foreach (var (i, point) in buildingPoints.Index())
            point.Place -= new Vector2(by * i / (buildingPoints.Length - 1), 0);
    }

    /// <summary>Hides so many, from the enemy's end. They keep their places.</summary>
    public void SetBuildingPointsVisible(int lockCount)
    {
        for (var i = 0; i < buildingPoints.Length; i++)
            buildingPoints[i].Active = i < buildingPoints.Length - lockCount;
    }
}
