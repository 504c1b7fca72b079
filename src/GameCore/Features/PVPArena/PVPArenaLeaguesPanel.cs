using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

public sealed class PVPArenaLeaguesPanelOptions : PanelOptions
{
    public Block? CloseHandler { get; init; }
    public Block<int>? LeagueClickHandler { get; init; }

    /// <summary>The opener has animated the progress himself, so here it stands still.</summary>
    public bool AnimateProgress { get; init; }
}

/// <summary>All leagues along a track, each over the stud at which it ends. The player's face rides at his points.</summary>
public sealed class PVPArenaLeaguesPanel : CorePanelWithOptions<PVPArenaLeaguesPanelOptions>
{
    const float RunTime = .5f;

    /// <summary>So many points beyond the last league fill the rest of the track.</summary>
    const float Overshoot = 500;

    /// <summary>A card and the gap beside it.</summary>
    const float CardStep = 116;

    readonly WindowFrame window = null!;
    readonly StageTrack track = null!;

    /// <summary>The season's best; it moves onto the track's line, as the rider does.</summary>
    readonly Panel secondSlider = null!;
    readonly Node rider = null!;
    readonly FaceView face = null!;
    readonly AddressableSpriteView pointsIcon = null!;
    readonly Label currentPoints = null!;
    float bestProgress;

    /// <summary>The place of the player's league on the track.</summary>
    int own;

    /// <summary>From 0 to 1 along the ladder, on which each league's end lies in the middle of an equal piece.</summary>
    public static float CalculateValueFromPoints(IReadOnlyList<IPVPArenaLeagueConfiguration> leagues, float points)
    {
        for (var i = 0; i + 1 < leagues.Count; i++)
        {
            var (from, to) = (leagues[i].Points, leagues[i + 1].Points);
            if (points <= to)
                return (i + .5f + (to > from ? (points - from) / (to - from) : 0)) / leagues.Count;
        }
        return (leagues.Count - .5f + (points - leagues[^1].Points) / Overshoot / 2) / leagues.Count;
    }

    protected override void Show(bool notify)
    {
        base.Show(notify);
        var arena = VNGC.Features.Need<PVPArenaFeature>();
        var (state, leagues) = (arena.ActualState.Needed(), arena.Configuration.Leagues);
        track.Fill(leagues.Count);
        foreach (var (index, league) in leagues.Index())
        {
            var item = track.Stages[index].Upper.Need<PVPArenaLeagueItemView>();
            item.SetData(arena, league, isCurrent: league.League == state.PlayerLeague);
            item.Clicked += () => Options.LeagueClickHandler.SafeInvoke(league.League);
            if (league.League == state.PlayerLeague)
                own = index;
        }
        FitCards();
        secondSlider.Node.MoveTo(track.Line);
        secondSlider.Node.Index = 0;
        (secondSlider.Node.Low, secondSlider.Node.High) = (default, default);
        rider.MoveTo(track.Line);
        face.Show(VNGC.Features.PlayerCore().ProfileCache.LocalPlayer.Icon);
        pointsIcon.SetSprite(arena.ViewConfiguration.PointsIcon);
        currentPoints.Text = $"{state.PlayerPoints}";

        bestProgress = ProgressAt(arena.SeasonState.MaxPoints);
        var from = ProgressAt(Options.AnimateProgress ? state.PlayerPoints : arena.PreviousState?.PlayerPoints ?? 0);
        track.Progress = from;
        Tween.To(this, () => from, p => track.Progress = p, ProgressAt(state.PlayerPoints), RunTime).On(Loop.Real);

        float ProgressAt(int points) => Math.Max(0, CalculateValueFromPoints(leagues, points) * leagues.Count + .5f);
    }

    protected override void Hide(bool notify)
    {
        base.Hide(notify);
        Options.CloseHandler.SafeInvoke();
    }

    protected override void Enabled() => Screen.Reshaped += FitCards;

    protected override void Disabled() => Screen.Reshaped -= FitCards;

    protected override void LateUpdate()
    {
        Layout.Now();
        secondSlider.Share = track.ShareAt(bestProgress);
        rider.Place = new(track.ShareAt(track.Progress) * track.Line.Size.X, 0);
    }

    /// <summary>An odd number of whole ones, so that none is cut while the own league stands in the middle.</summary>
    void FitCards()
    {
        var pairs = (int)((Node.Size.X / CardStep - 1) / 2);
        window.Node.SetSize(0, (2 * pairs + 1) * CardStep + 8);
        track.ScrollTo(own, atOnce: true);
    }
}
