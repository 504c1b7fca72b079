using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>Where the battle is fought and how far its wave has come. The bar fills from the enemy's side.</summary>
public sealed class WaveContainer : Component
{
    readonly Panel progressBar = null!;
    readonly Label title = null!;
    readonly BossMarker[] stepMarkers = [];

    /// <summary>The text that names the wave by its number.</summary>
    readonly LocalizeKey waveKey = "LEVEL_CUSTOM";

    /// <summary>Off: all battles at the first location go by the name of tutorial.</summary>
    readonly bool namesFirstLocation;
    readonly Dictionary<int, BossMarker> markers = [];
    StorylineBattleInfo battleInfo = null!;

    /// <summary>The steps that bring somebody, by their place in the wave.</summary>
    List<int> steps = [];

    /// <summary>All that is seen of it, in virtual pixels.</summary>
    public Rect Area => Node.WorldRect.Union(title.Node.WorldRect);

    /// <summary>A crown stands on the bar.</summary>
    public bool HasBoss => markers.Count > 0;

    public bool HasTitle
    {
        set => title.Node.Active = value;
    }

    public void Init(StorylineBattleInfo battleInfo, CompositeDisposable disp)
    {
        this.battleInfo = battleInfo;
        var all = battleInfo.WaveData.Steps;
        steps = [.. Enumerable.Range(0, all.Count).Where(step => all[step].Count > 0)];
        title.Text = Title(battleInfo);
        markers.Clear();
        foreach (var marker in stepMarkers)
            marker.SetVisibility(false);
        foreach (var (step, marker) in steps.Where(step => all[step].Type == ClassType.Boss).Zip(stepMarkers))
        {
            markers[step] = marker;
            marker.Progress = 1 - Reached(step);
            marker.SetState(false);
            marker.SetVisibility(true);
        }
        battleInfo.OnStepChanged.Subscribe(_ => UpdateWave()).AddTo(disp);
        UpdateWave();
    }

    void UpdateWave()
    {
        var step = battleInfo.CurrentStep;
        markers.GetValueOrDefault(step)?.SetState(true);
        Tween.Stop(progressBar);
        progressBar.Share = Reached(step);
        if (battleInfo.WaveData.Steps.ElementAtOrDefault(step) is { Duration: var seconds })
            Tween
                .To(progressBar, () => progressBar.Share, s => progressBar.Share = s, Reached(step + 1), seconds)
                .Ease(Ease.Linear);
    }

    /// <summary>The share of the wave that is over when a step begins.</summary>
    float Reached(int step) => steps.Count == 0 ? 0 : (float)steps.Count(before => before < step) / steps.Count;

    string Title(StorylineBattleInfo battle)
    {
        var texts = VNGC.Localization;
        if (battle.CurrentLocation == 0 && !namesFirstLocation)
            return texts.Get("TUTORIAL");
        var place = texts.Get(LocationsViewConfig.Get(battle.Location.Data.ViewId).NameKey);
        return $"{place}, {texts.Get(waveKey, battle.CurrentWave + 1, Modificator.ToLower)}";
    }
}

/// <summary>The sign of a boss on the wave's bar; it lights up when he walks on.</summary>
public sealed class BossMarker : Component
{
    readonly Image icon = null!;
    readonly Node glow = null!;

    /// <summary>Where it stands, as a share of the bar from its left end.</summary>
    public float Progress
    {
        get => Node.AnchorLow.X;
        set => Node.AnchorLow = Node.AnchorHigh = new(value, .5f);
    }

    public void SetVisibility(bool isVisible) => Node.Active = isVisible;

    public void SetState(bool isActive)
    {
        (icon.Grey, glow.Active) = (!isActive, isActive);
        Tween.Stop(icon.Node);
        icon.Node.Scale = new(isActive ? 2.4f : 1);
        if (isActive)
            icon.Node.Grow(1.25f, .6f).Ease(Ease.OutBack);
    }
}
