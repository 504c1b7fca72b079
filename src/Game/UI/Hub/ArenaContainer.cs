using Vendral.Game.Arena;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Hub;

/// <summary>The player's league, and how far it is to the next one.</summary>
public sealed class ArenaContainer : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Label title = null!;
    readonly Panel pointsSlider = null!;
    readonly Label points = null!;
    readonly LazyInject<ArenaManager> arenaManager = new();
    IDisposable? following;

    public void Init()
    {
        var arena = arenaManager.Value;
        following ??= Own(arena.OnPointsChanged.Subscribe(Init));
        var (league, reached, required) = (arena.GetPlayerLeague(), arena.GetPlayerPoints(), arena.GetRequiredPoints());
        var floor = league > 1 ? arena.GetLeague(league - 1).Points : 0;
        var isLast = required < 1;
        icon.SetSprite(arena.ViewConfig.GetLeagueViewConfiguration(league).IconSprite);
        title.Localize(arena.GetLeagueNameKey(league));
        points.Text = isLast ? $"{reached}" : $"{reached}/{required}";
        pointsSlider.Share = isLast ? 1 : (float)(reached - floor) / (required - floor);
    }
}
