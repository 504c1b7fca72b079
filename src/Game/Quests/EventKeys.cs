using Vendral.GameCore.Core;

namespace Vendral.Game.Quests;

/// <summary>Names something that happened in the game.</summary>
public sealed class EventKey(string key) : BaseKey(key)
{
    /// <summary>It happens in battles. Of a rehearsal quests hear none of it.</summary>
    public bool IsOfBattles { get; init; }

    public static implicit operator EventKey(string key) => new(key);
}

/// <summary>Names what an event tells. It stands first in a tuple with the values.</summary>
public sealed class EventArgsKey(string key) : BaseKey(key)
{
    public static implicit operator EventArgsKey(string key) => new(key);
}

/// <summary>All that quests hear of.</summary>
public static class EventKeys
{
    public static readonly EventKey startBattle = new("b7abd76c3375461b831bf4f359ea50e7") { IsOfBattles = true };
    public static readonly EventKey killEnemy = new("70344b48cee649d888f5e5257c1d2fb4") { IsOfBattles = true };
    public static readonly EventKey getRewardForQuest = "06a4900c44fe416db9517645e7390dd8";

    /// <summary>Developers let time pass.</summary>
    public static readonly EventKey updateTotalTime = "6c850bb4a79041c992a42263c9770c3b";
    public static readonly EventKey endBattle = new("6c947b47ce8b4b448f191ad1995ebf53") { IsOfBattles = true };
    public static readonly EventKey takeBattleCurrency = new("c17aeb9fe4f24e86b2e54ef3edb02dcb") { IsOfBattles = true };
    public static readonly EventKey takeCurrencyMine = "0aa752ad828742be8718a2de68ff818a";
    public static readonly EventKey viewAds = "bc2cb4e9cba14d5989ced81ff6647a73";
    public static readonly EventKey upgradeMetaProperty = "59cfbde6566b44d2bad387ff09ce1c75";
    public static readonly EventKey startApp = "5065c795774e4b86a45378da6d0a405d";
    public static readonly EventKey upgradeMetaCategory = "a34bb0b815a64750bcc84184dcad0adf";
    public static readonly EventKey labUpgradeProperty = "d253ea87a240475e8ef1aaf93745e9da";
    public static readonly EventKey upgradeHero = "0d121a29808d42518660f37d53c326a3";
}

/// <summary>What the events tell. Those that are not here tell nothing.</summary>
public static class EventArgsKeys
{
    public static class KillEnemy
    {
        /// <summary>bool</summary>
        public static readonly EventArgsKey isBoss = "a22d1daec6a14148b31f6c0293ec1e1e";
    }

    public static class UpdateTotalTime
    {
        /// <summary>long: seconds</summary>
        public static readonly EventArgsKey value = "e456cee44e094699a9c083462e9fc40d";
    }

    public static class TakeBattleCurrency
    {
        /// <summary>CurrencyType, double</summary>
        public static readonly EventArgsKey currencyValue = "37ddc8e4e65e4cdfbcebc0bf02ee23c9";
    }

    public static class TakeCurrencyMine
    {
        /// <summary>CurrencyType, double</summary>
        public static readonly EventArgsKey currencyValue = "c6769738aa654c1ebdbf5a90ca5f9be9";
    }

    public static class UpgradeMetaProperty
    {
        /// <summary>UnitPropertyKey, int: its new level, UnitPropertyCategoryKey</summary>
        public static readonly EventArgsKey data = "1e7078af185f44e9b022a173c0ad135e";
    }

    public static class UpgradeMetaCategory
    {
        /// <summary>UnitPropertyGroup, UnitPropertyKey[], int: the category's new level, UnitPropertyCategoryKey</summary>
        public static readonly EventArgsKey unitPropertyArray = "5ad3b846eaf543c48c46b637998f97c4";
    }

    public static class UpgradeHero
    {
        /// <summary>int: the new level</summary>
        public static readonly EventArgsKey level = "0d981c8772d2466584551d900c81003b";
    }
}
