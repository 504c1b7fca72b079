namespace Vendral.Game.Battle.Components;

/// <summary>A fallen hero is to come back on his lane.</summary>
public readonly record struct SpawnHeroEvent(string IdHero, int HeroLine);

/// <summary>Seconds until a fallen hero of the castle comes back.</summary>
public record struct TimeSpawnHero(float OriginValue)
{
    public float Value { get; set; } = OriginValue;
}
