/*
 * Fills a Choice with the configured leagues and reports the chosen one by its league number. The
 * options, the rows and the list of leagues must keep one order, since an index from one is used
 * in another. Inject comes first, as Select and Decorate read what it stores.
 */
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The drop-down of all leagues, each with its shield. It opens at the player's own, which has a tick.</summary>
public sealed class PVPArenaDroplist : Component
{
    readonly AddressableSpriteView captionIcon = null!;
    PVPArenaFeature arena = null!;
    List<IPVPArenaLeagueViewConfiguration> leagues = [];

    Choice Choice => Node.Need<Choice>();

    public void Inject(PVPArenaFeature arena, Action<int> onChosen)
    {
        this.arena = arena;
        leagues = [.. arena.ViewConfiguration.LeagueViewConfigurations];
        Choice.Options = leagues.ConvertAll(l => new Choice.Option(arena.GetLeagueName(l.League)));
        Choice.Changed += index => onChosen(leagues[index].League);
        Choice.Opened += isOpen =>
        {
            if (isOpen)
                Decorate();
        };
    }

    /// <summary>Without telling of it.</summary>
    public void Select(int league)
    {
        Choice.SetQuietly(leagues.FindIndex(l => l.League == league));
        captionIcon.SetSprite(arena.ViewConfiguration.IconOf(league));
    }

    /// <summary>
    /// Runs at each opening, so the tick follows the player's league of that moment. Without a
    /// state nothing matches and no row is ticked.
    /// </summary>
    void Decorate()
    {
        var own = leagues.FindIndex(l => l.League == arena.ActualState?.PlayerLeague);
        foreach (var (index, option) in Node.Below<PVPArenaLeagueOption>().Index())
            option.Show(leagues[index], isOwn: index == own);
        // The first league gives 1 and the last 0: index 2 of 5 gives 1 - 2 / 4 = 0.5. An index of
        // -1 counts as 0, and the divisor is at least 1 for a single league.
        Node.Below<Scroll>().First().At = new(0, 1 - Math.Max(0, own) / Math.Max(1f, leagues.Count - 1));
    }
}

/// <summary>A row of the open <see cref="PVPArenaDroplist"/>.</summary>
public sealed class PVPArenaLeagueOption : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Node ownMark = null!;

    public void Show(IPVPArenaLeagueViewConfiguration league, bool isOwn)
    {
        icon.SetSprite(league.IconSprite);
        ownMark.Active = isOwn;
    }
}
