using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.Game.UI.Chests;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>
/// The bar of the main menu. What came with the start, from a battle, a sale or a panel is held back until the player
/// looks at the menu again, and then flies in. All else is shown at once.
/// </summary>
public sealed class CurrencyContainerDrop : CountingCurrencyContainer
{
    readonly LazyInject<GameState> gameState = new();
    readonly Dictionary<CurrencyType, double> unseen = [];
    readonly Subject<CurrencyType> onDropped = new();
    bool isPaidByPanel;

    /// <summary>Pieces of this currency have set out.</summary>
    public Observable<CurrencyType> OnDropped => onDropped;

    /// <summary>Above the heads of the troupe.</summary>
    public Vector2 SpawnPoint => Page.Node.WorldRect.Centre + new Vector2(0, Page.Node.WorldRect.Height / 5);

    static bool IsBehindPanel => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.HasOpenedPanels;

    public override void Init(CurrenciesViewConfig config, params BaseCurrencyManager[] currencyManagers)
    {
        base.Init(config, currencyManagers);
        var storyline = gameState.Value.ActivitiesState.Storyline;
        foreach (var type in Enum.GetValues<CurrencyType>())
        {
            if (!storyline.IsLastResultSeen)
                HoldBack(type, Earned(storyline.LastBattleResult, type));
            if (unseen.ContainsKey(type))
                FindItem(type)?.Value = Before(type);
        }
        storyline.IsLastResultSeen = true;
    }

    public override void UpdateCurrency(CurrencyType type)
    {
        var gain = GetDiffByCurrManager(type);
        if (gain > 0 && Router.CurrentRout.Value is { } top && Sells(top))
            HoldBack(type, gain);
        else if (gain > 0 && IsInSight && IsBehindPanel)
        {
            HoldBack(type, gain);
            isPaidByPanel = true;
        }
        else
            ShowAtOnce(type);
    }

    protected override void Update()
    {
        base.Update();
        // a panel that lets pieces of its own fly has shown its gift
        if (isPaidByPanel && VNGC.Features.DropItemSystem()?.IsFlying == true)
            Show(ShowAtOnce);
        else if (unseen.Count > 0 && Router.CurrentRout.Value is ChestRewardsCanvas chests)
            Forget(chests.ShownCurrencies);
        else if (unseen.Count > 0 && IsInSight && !IsBehindPanel)
            Show(Drop);
    }

    /// <summary>The player has seen his present amounts elsewhere.</summary>
    void Forget(IEnumerable<CurrencyType> types)
    {
        foreach (var type in types)
            if (unseen.Remove(type))
                ShowAtOnce(type);
    }

    void Drop(CurrencyType type)
    {
        ShowGain(type, Before(type), GetCurrency(type), new(SpawnPoint, 3, 5));
        onDropped.OnNext(type);
    }

    void Show(Action<CurrencyType> how)
    {
        foreach (var type in unseen.Keys)
            how(type);
        isPaidByPanel = false;
        unseen.Clear();
    }

    static bool Sells(RoutContainer screen) => screen.Is(RoutKeys.Hub.offer) || screen.Is(RoutKeys.Hub.keysBoxAlert);

    /// <param name="result">Null before the first battle since the start, which may have brought something, too.</param>
    double Earned(BattleResultInfo? result, CurrencyType type) =>
        result switch
        {
            null => GetDiffByCurrManager(type),
            { IsTakenBack: true } => 0,
            _ => result.GetCurrency(type).Value + (result.IsTakeAdsReward ? result.GetAdsCurrency(type).Value : 0),
        };

    void HoldBack(CurrencyType type, double gain)
    {
        if (gain > 0)
            unseen[type] = unseen.GetValueOrDefault(type) + gain;
    }

    double Before(CurrencyType type) => Math.Max(0, GetCurrency(type).Value - unseen[type]);
}
