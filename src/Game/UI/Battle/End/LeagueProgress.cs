using Vendral.Game.Arena;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.End;

/// <summary>The player's league and his way through it, counted from where he stood before the battle.</summary>
public sealed class LeagueProgress : Component
{
    const float CountTime = 1;
    const float PopTime = .5f;
    const float PopScale = 1.8f;

    readonly AddressableSpriteView badge = null!;
    readonly Label title = null!;
    readonly Panel progress = null!;
    readonly Label points = null!;
    readonly LazyInject<ArenaManager> arena = new();
    ArenaLeagueData? shown;

    /// <param name="change">What the battle added to the points that he has now.</param>
    public void Show(int change, float delay)
    {
        Tween.Stop(this);
        shown = null;
        var now = arena.Value.GetPlayerPoints();
        var before = Math.Max(0, now - change);
        ShowPoints(before);
        Tween.To(this, () => before, ShowPoints, now, CountTime).Delay(delay).On(Loop.Real);
    }

    void ShowPoints(float value)
    {
        var (config, whole) = (arena.Value.Config, (int)MathF.Round(value));
        var league = config.GetLeagueOf(whole);
        if (league != shown)
            ShowLeague(league, isPromotion: league.League > shown?.League);
        var begin = config.LeaguesData.FindLast(l => l.League < league.League)?.Points ?? 0;
        progress.Share = Math.Clamp((value - begin) / (league.Points - begin), 0, 1);
        points.Text = $"{whole} / {league.Points}";
    }

    void ShowLeague(ArenaLeagueData league, bool isPromotion)
    {
        shown = league;
        badge.SetSprite(arena.Value.ViewConfig.GetLeagueViewConfiguration(league.League).IconSprite);
        title.Localize(isPromotion ? "END_LEAGUE_NEW" : "END_LEAGUE", data: arena.Value.GetLeagueName(league.League));
        if (!isPromotion)
            return;
        Feedback.Play(SfxKeys.levelUp);
        badge.Node.Scale = new(PopScale);
        badge.Node.Grow(1, PopTime).Ease(Ease.OutBack).On(Loop.Real);
    }
}
