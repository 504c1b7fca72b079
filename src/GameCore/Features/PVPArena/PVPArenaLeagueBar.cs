using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The way through a league, from its shield to that of the next one.</summary>
public sealed class PVPArenaLeagueBar : Component
{
    readonly AddressableSpriteView leftLeagueImage = null!;
    readonly AddressableSpriteView rightLeagueImage = null!;
    readonly Panel progressSlider = null!;
    readonly Label progressText = null!;
    readonly Label leftPointsText = null!;
    readonly Label rightPointsText = null!;

    /// <summary>Where the league begins and ends, in place of "230/400".</summary>
    readonly bool showsEnds;

    static PVPArenaFeature Arena => VNGC.Features.Need<PVPArenaFeature>();

    public void Show(int league, float points)
    {
        leftLeagueImage.SetSprite(Arena.ViewConfiguration.IconOf(Math.Max(1, league)));
        rightLeagueImage.SetSprite(Arena.ViewConfiguration.IconOf(league + 1));
        leftPointsText.Text = $"{Arena.Configuration.FloorOf(league)}";
        rightPointsText.Text = $"{Arena.Configuration.GetLeague(league).Points}";
        (leftPointsText.On, rightPointsText.On, progressText.On) = (showsEnds, showsEnds, !showsEnds);
        ShowPoints(league, points);
    }

    /// <summary>Of the league that it shows by then.</summary>
    public Tween Run(int league, float from, float to, float seconds) =>
        Tween.To(this, () => from, points => ShowPoints(league, points), to, seconds).Ease(Ease.OutQuad);

    void ShowPoints(int league, float points)
    {
        progressSlider.Share = Arena.Configuration.ShareOf(league, points);
        progressText.Text = $"{MathF.Round(points)}/{Arena.Configuration.GetLeague(league).Points}";
    }
}
