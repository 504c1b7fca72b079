using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.PVPArena;

/// <summary>The season, the time that it still runs, and the best players of a league.</summary>
public sealed class PVPArenaMenuView : Component
{
    const float ClimbDelay = .35f;
    const float ClimbTime = .7f;

    readonly AddressableSpriteView seasonImage = null!;
    readonly Label seasonText = null!;
    readonly Label timerText = null!;
    readonly PVPArenaDroplist leaguesDropdown = null!;

    /// <summary>Seen by one who would get the season's badge.</summary>
    readonly Node badgeMark = null!;
    readonly LoadingList list = null!;

    /// <summary>Keeps its place in the list while the row in it moves.</summary>
    readonly Node rowTemplate = null!;
    readonly string seasonLocKey = "PVP_ARENA_SEASON";
    readonly Colour withDaysColor = Colour.White;
    readonly Colour withoutDaysColor = Colour.White;
    PVPArenaFeature? arena;
    long lastTime = -1;

    public event Block<int>? LeagueChanged;

    /// <summary>With his id.</summary>
    public event Block<string>? PlayerSelected;

    public LoadingList List => list;

    PVPArenaFeature Arena => arena.Needed();

    public void Inject(PVPArenaFeature arena)
    {
        this.arena = arena;
        leaguesDropdown.Inject(arena, league => LeagueChanged.SafeInvoke(league));
    }

    public void SetData(PVPArenaState state, int selectedLeague)
    {
        seasonText.Text = VNGC.Localization.Get(seasonLocKey, state.Season);
        var picture = Arena.ViewConfiguration.PictureOf(state.Season);
        seasonImage.Node.Active = picture != null;
        seasonImage.SetSprite(picture);
        leaguesDropdown.Select(selectedLeague);
        badgeMark.Active = state.PlayerLeague >= Arena.GetBadgeLeague(state.Season);
        Update();
    }

    /// <summary>False where the league has nobody. One of whom the server told nothing more gets no row.</summary>
    public bool UpdatePlayers(int league, PVPArenaState state, bool keepsScroll)
    {
        var players = (
            from top in Arena.RowsOf(state, league)
            let player = state.CurrentLeaguePlayers.FirstOrDefault(p => p.Id == top.PlayerId)
            where player != null
            select (Top: top, Profile: Arena.ProfileOf(player))
        ).ToList();
        List<PlayerRow> rows = [];
        list.Scroll.Content.Fill(
            players,
            rowTemplate,
            (place, player) =>
            {
                var row = place.Below<PlayerRow>(true).Single();
                row.Show(player.Profile, player.Top.Place, player.Top.Points);
                row.Clicked += clicked => PlayerSelected.SafeInvoke(clicked.PlayerId);
                rows.Add(row);
            }
        );
        Layout.Now();
        var own = players.FindIndex(player => player.Profile.IsLocal);
        if (!keepsScroll)
            ScrollTo(own, rows.Count);
        if (own >= 0)
            Climb(rows, own, players[own].Top);
        return rows.Count > 0;
    }

    protected override void Update()
    {
        if (arena?.ActualState?.EndTime is { } end)
            UpdateTime(Math.Max(0, end - TimeModule.ActualTime));
    }

    void UpdateTime(long timeLeft)
    {
        if (timeLeft == lastTime)
            return;
        lastTime = timeLeft;
        var days = DateUtils.SecondsToFullDays(timeLeft);
        timerText.Colour = days > 0 ? withDaysColor : withoutDaysColor;
        timerText.Text = days > 0 ? VNGC.Localization.Get(TimedMessage.DaysKey, days) : DateUtils.BuildHHMMSS(timeLeft);
    }

    /// <summary>Into the middle, so that his neighbours on both sides are seen; without such a row to the top.</summary>
    void ScrollTo(int row, int count)
    {
        var (scroll, content) = (list.Scroll, list.Scroll.Content);
        var middle = row < 0 ? 0 : content.Size.Y * (row + .5f) / count;
        var most = Math.Max(0, content.Size.Y - scroll.Node.Size.Y);
        scroll.Stop();
        content.Place = new(0, Math.Clamp(middle - scroll.Node.Size.Y / 2, 0, most));
    }

    /// <summary>The own row passes those whom the player has overtaken since he last looked.</summary>
    void Climb(List<PlayerRow> rows, int own, PVPArenaTopPlayer now)
    {
        var before = Arena.LastShownRow;
        Arena.LastShownRow = now;
        var passed = rows.Count - 1 - own;
        if (before == null || before.Points >= now.Points)
            return;
        // one who comes from the league below passes all
        if (before.Points >= Arena.Configuration.FloorOf(Arena.ActualState.Needed().PlayerLeague))
            passed = Math.Min(passed, before.Place - now.Place);
        var pitch = list.Scroll.Content.Size.Y / rows.Count;
        for (var i = 0; passed > 0 && i <= passed; i++)
        {
            var row = rows[own + i].Node;
            row.Place = new(0, i == 0 ? -passed * pitch : pitch);
            var move = row.MoveY(0, ClimbTime).Ease(Ease.InOutQuad).Delay(ClimbDelay).On(Loop.Real);
            // the others pale meanwhile, or the names would lie over each other
            if (i > 0)
                move.OnStep(_ => row.Need<Fade>().Alpha = MathF.Pow(2 * row.Place.Y / pitch - 1, 4));
        }
    }
}
