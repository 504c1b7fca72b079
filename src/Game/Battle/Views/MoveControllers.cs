namespace Vendral.Game.Battle.Views;

/// <summary>Walks.</summary>
public sealed class UnitMoveController : Component, IUnitMoveController
{
    /// <summary>Nobody gives way to those of this layer.</summary>
    const int DeadLayer = 4;

    /// <summary>Stands in for a speed of 0.</summary>
    const float Slowest = 0.01f;

    Agent Agent => field ??= Node.Need<Agent>();

    public Vector2 Position => Node.World;
    public Vector2 Velocity => Agent.Velocity;
    public float VelocityPercent => Agent.Speed == 0 ? 0 : Velocity.Length() / Math.Max(Agent.Speed, Slowest);

    public void SetTargetPosition(Vector2? position) => Agent.Goal = position ?? Position;

    public void SetMoveState(bool canMove)
    {
        Agent.Moving = canMove;
        if (!canMove)
            SetTargetPosition(null);
    }

    public void SetSpeed(float speed) => Agent.Speed = speed;

    public void SetDeathState(bool isDead)
    {
        Agent.Layer = isDead ? DeadLayer : Agent.Living;
        SetMoveState(false);
        SetSpeed(0);
    }
}

/// <summary>Stands where it was put, as castles, towers and obstacles do.</summary>
public sealed class UnitNotMoveController : Component, IUnitMoveController
{
    public Vector2 Position => Node.World;
    public Vector2 Velocity => default;
    public float VelocityPercent => 0;

    public void SetTargetPosition(Vector2? position) { }

    public void SetMoveState(bool canMove) { }

    public void SetSpeed(float speed) { }

    public void SetDeathState(bool isDead) { }
}
