using Vendral.Game.Data;
using Vendral.Game.State;

namespace Vendral.Game.Meta.Cards;

/// <param name="Key">Names his look, his unit and his grades alike.</param>
/// <param name="IsNew">No wave before the next one had him.</param>
public sealed record KnownEnemy(string Key, ClassType Type, bool IsNew);

public static class KnownEnemies
{
    /// <summary>Looks that nobody needs to be told about.</summary>
    static readonly string[] unnecessaryEnemies =
    [
        "e9d49a89abc242b2bd373bfd03c4b346",
        "40b2c2fc64774fb6ae26b524edd9cebf",
        "bf4cabf88470400fa3ff8faae490157e",
        "abd752bc09964b029bf1a94d612293a1",
        "912a2d773bf54921bebf33eda68722c0",
    ];

    /// <summary>The enemies of all waves up to the player's next one, each once, in the order of their entrances.</summary>
    public static List<KnownEnemy> GetKnownEnemies(this StorylineState storyline)
    {
        var (known, present) = (new List<KnownEnemy>(), storyline.CurrentLocation);
        foreach (var passed in storyline.Locations.TakeWhile(location => location != present))
        foreach (var wave in passed.Data.Waves)
            Meet(passed.Data, wave, isNew: false);
        foreach (var (index, wave) in present.Data.Waves.Take(present.CurrentWave + 1).Index())
            Meet(present.Data, wave, isNew: index == present.CurrentWave);
        return known;

        void Meet(LocationData location, WaveData wave, bool isNew)
        {
            foreach (var step in wave.Steps.Where(step => step.Type != ClassType.Castle))
                if (location.Skins.Find(skin => skin.Type == step.Type)?.ViewId is { } key)
                    if (!unnecessaryEnemies.Contains(key) && !known.Exists(enemy => enemy.Key == key))
                        known.Add(new(key, step.Type, isNew));
        }
    }
}
