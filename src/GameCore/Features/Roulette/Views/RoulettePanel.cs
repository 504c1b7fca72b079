using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>The roulette's page: the wheel between the season's best prizes and its chests.</summary>
public sealed class RoulettePanel : CorePanel
{
    readonly TopBar topBar = null!;
    readonly Label description = null!;
    readonly EventTimer timer = null!;
    readonly Node topRewards = null!;
    readonly Node cellsContainer = null!;
    readonly Node cellTemplate = null!;
    readonly RouletteProgressController progress = null!;
    readonly RouletteController rouletteController = null!;

    /// <summary>Covers all but the wheel until the free spin is made.</summary>
    readonly Node tutorialShade = null!;

    /// <summary>Takes every click while the wheel turns.</summary>
    readonly Node block = null!;

    /// <summary>The cross leads back to where the player came from. Off: to the store.</summary>
    readonly bool crossLeadsBack;
    RouletteFeature roulette = null!;
    bool leadsToStore;

    public override bool CloseRequest() => !block.Active && base.CloseRequest();

    protected override void InjectFinished() => roulette = VNGC.Features.Need<RouletteFeature>();

    protected override void Started()
    {
        (block.Active, tutorialShade.Active) = (false, roulette.IsTutorialDue);
        topBar.CloseRequested += () => leadsToStore = CloseRequest() && !crossLeadsBack;
        Describe();
        ShowTopRewards();
        timer.Node.Active = progress.Node.Active = !roulette.IsDefaultSeason;
        timer.Run(() => roulette.SecondsToEnd);
        progress.Inject(roulette);
        progress.Clicked += OpenProgressPanel;
        rouletteController.Inject(roulette);
        rouletteController.StartSpin += OnStartSpin;
        rouletteController.EndSpin += OnEndSpin;
    }

    protected override void Hided()
    {
        base.Hided();
        roulette.Adapter.CheckSeasons();
        if (leadsToStore)
            roulette.Adapter.ShowStore();
    }

    void Describe()
    {
        var season = roulette.Config.UseDefaultDescription ? "" : $"_SEASON_{roulette.Season.ToUpperInvariant()}";
        topBar.Title.Localize($"ROULETTE_TITLE{season}");
        description.Localize($"ROULETTE_DESCRIPTION{season}");
    }

    void ShowTopRewards()
    {
        var best = roulette
            .Items.Where(item =>
                item.MainReward is { } main
                && roulette.ViewConfig.BorderOf(main.Rarity).IsTop
                && roulette.Adapter.CanTakeMainReward(main)
            )
            .ToList();
        topRewards.Active = best.Count > 0;
        cellsContainer.Fill(
            best,
            cellTemplate,
            (cell, item) => cell.Need<RouletteCell>().Inject(roulette, item, isTopReward: true)
        );
    }

    void OpenProgressPanel()
    {
        if (
            !block.Active
            && !Processing
            && VNGC.Features.Need<ScreensFeature>().CoreScreensSystem.OpenRouletteProgressPanel()
        )
            Close();
    }

    void OnStartSpin()
    {
        block.Active = topBar.HoldsBalances = true;
        tutorialShade.Active = false;
    }

    void OnEndSpin()
    {
        block.Active = topBar.HoldsBalances = false;
        progress.UpdateProgress();
        foreach (var cell in cellsContainer.Below<RouletteCell>())
            cell.UpdateView();
    }
}
