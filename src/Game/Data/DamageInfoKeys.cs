using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>Names the look of a floating number.</summary>
public sealed class DamageInfoKey(string? key = "") : BaseKey(key)
{
    public static implicit operator DamageInfoKey(string? key) => new(key);

    /// <summary>Files may write a key as it is called in <see cref="DamageInfoKeys"/>: "heal".</summary>
    public static DamageInfoKey Parse(string text) => DamageInfoKeys.ByName.GetValueOrDefault(text) ?? text;
}

public static class DamageInfoKeys
{
    public static readonly DamageInfoKey crit = "53e8cae175114daf89b33d9cd61c947e";
    public static readonly DamageInfoKey heal = "24b6392693d04c2b9d64bef69f132dee";
    public static readonly DamageInfoKey damage = "fc75dedbfa0345c58a2baa0d6c750f5d";

    // after all others, since it reads them
    internal static readonly IReadOnlyDictionary<string, DamageInfoKey> ByName = KeyNames.In<DamageInfoKey>(
        typeof(DamageInfoKeys)
    );
}
