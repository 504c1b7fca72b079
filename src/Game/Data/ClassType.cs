namespace Vendral.Game.Data;

/// <summary>The class of a unit, or from 500 on of a skill card. Balance files store the number.</summary>
public enum ClassType
{
    None = -1,
    Castle = 0,
    Meele = 1,
    Fast = 2,
    Tank = 3,
    Ranger = 4,
    Boss = 5,
    Range = 6,
    Mage = 7,
    Summoner = 8,
    Physical = 9,
    Magical = 10,
    Economical = 11,
    Bomb = 12,
    Crossbowman = 13,
    Fiend = 14,
    Icewizard = 15,
    Darkwizard = 16,
    Skeleton = 17,
    Minotaur = 18,
    Morta = 19,
    General = 20,
    ArcherQueen = 21,
    Vampire = 22,
    ProtectiveTower = 23,
    Dwarf = 24,
    Skill = 500,
    Arrows = 501,
    FireWall = 502,
    Thunderbolt = 503,
    HealingPotion = 504,
}

public enum SpellAim
{
    None,

    /// <summary>On the lane on which it is played.</summary>
    Lane,

    /// <summary>Just where it is played.</summary>
    Spot,

    /// <summary>On all lanes.</summary>
    Field,
}

[Flags]
public enum FactionType
{
    None = 0,
    Empire = 1,
    North = 2,
    Asia = 4,
    Freemans = 8,
    Wilds = 16,
    SandPeople = 32,
    Underworld = 64,
}
