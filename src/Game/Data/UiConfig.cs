using Vendral.Game.UI.Battle.Rewards;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;

namespace Vendral.Game.Data;

/// <summary>What the things of the game look like in its screens.</summary>
public sealed class UiConfig : BaseConfig
{
    public CurrenciesViewConfig CurrenciesConfig { get; init; } = new();
    public RewardViewConfig RewardViewConfig { get; init; } = new();
    public BattleTempRewardConfig BattleRewardConfig { get; init; } = new();
    public EndBattleScreenConfig EndBattleScreenConfig { get; init; } = new();
    public WaveContainerConfig WaveContainerConfig { get; init; } = new();
}

public sealed class CurrenciesViewConfig
{
    public IReadOnlyList<CurrencyView> Currencies { get; init; } = [];

    public CurrencyView? GetCurrencyView(CurrencyType type) => Currencies.FirstOrDefault(c => c.Type == type);
}

public sealed class CurrencyView : ScriptableEntity
{
    readonly LocalizeKey name = new();
    readonly AddressableSprite icon = new("");

    public CurrencyType Type { get; init; }
    public AddressableSprite Icon => icon.TransientInstance;

    /// <summary>The title where it has no name in the texts.</summary>
    public string Name => name.ToString() is { Length: > 0 } key ? VNGC.Localization.Get(key) : Title;
}
