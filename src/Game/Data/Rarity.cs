namespace Vendral.Game.Data;

public enum Rarity
{
    None = 0,
    Common = 1,
    Uncommon = 2,
    Rare = 3,
    Epic = 4,
    Legend = 5,
}

public static class RarityUtils
{
    /// <summary>Stars that something of this rarity begins with.</summary>
    public static int GetDefaultStardom(Rarity rarity) =>
        rarity is >= Rarity.Common and <= Rarity.Legend ? (int)rarity : 0;
}
