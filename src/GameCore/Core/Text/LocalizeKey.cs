namespace Vendral.GameCore.Core;

/// <summary>Names a text that every language has.</summary>
public sealed class LocalizeKey(string? key = "") : BaseKey(key)
{
    public static implicit operator LocalizeKey(string? key) => new(key);
}
