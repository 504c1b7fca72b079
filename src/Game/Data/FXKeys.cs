using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

// Each names a preset by its id.

public sealed class MusicKey(string? key = "") : BaseKey(key)
{
    public static implicit operator MusicKey(string? key) => new(key);

    /// <summary>Files may write a key as it is called in <see cref="MusicKeys"/>: "mainScreen".</summary>
    public static MusicKey Parse(string text) => MusicKeys.ByName.GetValueOrDefault(text) ?? text;
}

public sealed class SfxKey(string? key = "") : BaseKey(key)
{
    public static implicit operator SfxKey(string? key) => new(key);
}

public sealed class VfxKey(string? key = "") : BaseKey(key)
{
    public static implicit operator VfxKey(string? key) => new(key);
}

public static class MusicKeys
{
    public static readonly MusicKey mainScreen = "40f4bf6dd6ec4baf86259961f8e56d7a";
    public static readonly MusicKey battleCommon = "8889787a6d03470ba064a1c8c21ebbf9";

    /// <summary>The last minute of a battle.</summary>
    public static readonly MusicKey battleRush = "rush";

    // after all others, since it reads them
    internal static readonly IReadOnlyDictionary<string, MusicKey> ByName = KeyNames.In<MusicKey>(typeof(MusicKeys));
}

public static class SfxKeys
{
    public static readonly SfxKey stamp = "club_hit";
    public static readonly SfxKey tap = "e683e4d47535409da8da674ee75c24ad";
    public static readonly SfxKey refused = "refused";
    public static readonly SfxKey cardPlaced = "card_placed";
    public static readonly SfxKey cleared = "castle_hit";
    public static readonly SfxKey panel = "panel";
    public static readonly SfxKey coin = "coin";
    public static readonly SfxKey crystal = "crystal";
    public static readonly SfxKey cardTurns = "card_turns";
    public static readonly SfxKey chestRattles = "chest_rattles";
    public static readonly SfxKey chestOpens = "chest_opens";
    public static readonly SfxKey legendary = "legendary";
    public static readonly SfxKey levelUp = "level_up";
    public static readonly SfxKey toCastlePage = "6aa91560f64a4cb8859e3e3183f27eac";
    public static readonly SfxKey toMine = "30e8dd7dc38848519ad65bef8720326d";
    public static readonly SfxKey toShop = "87b3350dffd34840bc97614e90e14497";
    public static readonly SfxKey victory = "victory";
    public static readonly SfxKey defeat = "defeat";

    /// <summary>What it sounds like to get some.</summary>
    public static SfxKey Of(CurrencyType currency) =>
        currency switch
        {
            CurrencyType.Hard => "crystal",
            CurrencyType.Keys => "key",
            CurrencyType.Battle => "armour",
            _ => "coin",
        };
}

public static class VfxKeys
{
    public static class Base
    {
        public static readonly VfxKey barrelExplosion = "7026fa8a13a04a61b3128246d1c77cb0";
        public static readonly VfxKey iceBlock = "c972c63550e7492c90b9f87cd4498931";
        public static readonly VfxKey iceExplosion = "5c961541c85143489af3864edcd8be1f";
        public static readonly VfxKey rainbow = "cd8ccdc9d0834435a4c875fd5720b95a";
    }
}
