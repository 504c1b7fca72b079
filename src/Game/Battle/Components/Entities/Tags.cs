namespace Vendral.Game.Battle.Components;

// Tags hold nothing: that an entity has one says it all. What belongs to one mechanism alone stands with it.

/// <summary>On the player's side. A unit has either this or <see cref="AITag"/>.</summary>
public struct PlayerTag;

public struct AITag;

/// <summary>Any unit of the battle; castles are units, too.</summary>
public struct UnitTag;

public struct CastleTag;

/// <summary>The player's castle of a lane, whose fall decides the battle.</summary>
public struct MainPlayerCastleTag;

public struct MainEnemyCastleTag;

public struct HeroTag;

public struct BossTag;

/// <summary>Came by a skill, not from the deck.</summary>
public struct SummonedUnitTag;

/// <summary>Summoned by a castle.</summary>
public struct CastleSummonTag;

public struct NoSummonerTag;

/// <summary>On a skill: it reaches along its lane, not around its owner.</summary>
public struct LimitedByLineTag;

/// <summary>Never a target, unless a skill asks for such, too.</summary>
public struct NotTargetTag;

/// <summary>Becomes <see cref="NotTargetTag"/> when it dies.</summary>
public struct NotTargetDestroyTag;

public struct ProjectileTag;

/// <summary>The projectile's flight has begun.</summary>
public struct ProjectileMoveTag;

/// <summary>The projectile has rebounded.</summary>
public struct ProjectileRebound;

/// <summary>Never taken off: who is dead stays so until it goes.</summary>
public struct DeadTag;

/// <summary>Its death was told and shown.</summary>
public struct DeathHandledTag;

/// <summary>Died in this frame.</summary>
public struct ReceivedDeathBlowTag;

/// <summary>A kill whose life the player's castle still gets.</summary>
public struct VampirismTag;

/// <summary>Died of age, not of a blow.</summary>
public struct LifeTimeDeadTag;

/// <summary>Fades after its death in place of the leap.</summary>
public struct NotJumpAfterDeathTag;

/// <summary>The view exists or is on its way.</summary>
public struct RenderedTag;

public struct IdleTag;

public struct MovingTag;

/// <summary>Asks the unit to walk.</summary>
public struct StartMoveTag;

/// <summary>Asks the unit to stop.</summary>
public struct StopMoveTag;

/// <summary>Starts and stops nothing while it is being pushed.</summary>
public struct MoveDisabledTag;

/// <summary>On a unit or skill: it does nothing at all.</summary>
public struct StunnedTag;

/// <summary>Frozen: it stands still, and nothing hurts it.</summary>
public struct IceBlock;

/// <summary>Alone on an entity: the player's spawning of this battle runs.</summary>
public struct SpawnPlayerCycleTag;

/// <summary>Alone on an entity: the enemy's spawning of this battle runs.</summary>
public struct SpawnEnemyCycle
{
    /// <summary>Seconds since the enemy's last action.</summary>
    public float Cooldown;
}

/// <summary>The hero's way back has not begun to count.</summary>
public struct StartSpawnTimer;

/// <summary>The skills of the battle begin anew.</summary>
public struct ResetSkillsTag;

public struct PrepareBattleTag;

public struct PrepareBattleUnitTag;
