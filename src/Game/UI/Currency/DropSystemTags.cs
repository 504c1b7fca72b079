using Vendral.Game.Data;

namespace Vendral.Game.UI.Currency;

/// <summary>The names by which flying icons find their counter.</summary>
public static class DropSystemTags
{
    public const string CurrencySoftReceiver = "SoftReceiver";
    public const string CurrencyBattleReceiver = "CurrBattleReceiver";
    public const string CurrencyHardReceiver = "CurrHardReceiver";
    public const string CurrencyScrollReceiver = "CurrScrollReceiver";
    public const string CurrencyKeysReceiver = "CurrKeysReceiver";
    public const string BattlePassExpReceiver = "BattlePassExpReceiver";

    public static string Of(CurrencyType currency) =>
        currency switch
        {
            CurrencyType.Battle => CurrencyBattleReceiver,
            CurrencyType.Hard => CurrencyHardReceiver,
            CurrencyType.Soft2 => CurrencyScrollReceiver,
            CurrencyType.Keys => CurrencyKeysReceiver,
            _ => CurrencySoftReceiver,
        };
}
