namespace Vendral.Game.Battle.Flow;

/// <summary>What the player's castles lost in a battle, where and to whom, and how near he was: this explains a defeat.</summary>
public sealed class CastleToll
{
    /// <summary>Of all damage. Where less was done, nothing was decided.</summary>
    const float Decisive = .45f;

    /// <summary>So many blows tell where the enemy is now.</summary>
    const int Recent = 10;

    readonly Dictionary<int, float> lines = [];
    readonly Dictionary<UnitInfo, float> enemies = [];
    readonly Queue<(int Line, float Damage)> blows = [];

    /// <summary>At the end the castles crumbled by themselves.</summary>
    public bool IsOutOfTime { get; set; }

    /// <summary>So many seconds they have stood.</summary>
    public float Held { get; set; }

    /// <summary>The share of their health that the opponent's castles still have, or had before all castles crumbled.</summary>
    public float OpponentLeft { get; set; } = 1;

    /// <summary>The lane on which they lost most; null when none stands out.</summary>
    public int? Line =>
        lines.Count > 0 && lines.MaxBy(line => line.Value) is var (line, most) && most >= Decisive * lines.Values.Sum()
            ? line
            : null;

    /// <summary>Who hurt them most; null when nobody did.</summary>
    public UnitInfo? Worst => enemies.Count > 0 ? enemies.MaxBy(enemy => enemy.Value).Key : null;

    /// <summary>The lane on which they lost most of late; null while they are whole.</summary>
    public int? LeakingLine => blows.GroupBy(blow => blow.Line).MaxBy(line => line.Sum(blow => blow.Damage))?.Key;

    public void Add(int line, UnitInfo enemy, float damage)
    {
        blows.Enqueue((line, damage));
        if (blows.Count > Recent)
            blows.Dequeue();
        lines[line] = lines.GetValueOrDefault(line) + damage;
        enemies[enemy] = enemies.GetValueOrDefault(enemy) + damage;
    }
}
