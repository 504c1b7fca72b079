using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Battles;

/// <summary>The clans of a battle, the leading one on top. One that overtakes another rises past it.</summary>
public sealed class StandingsList : Component
{
    public const float MoveTime = .7f;

    readonly Node rowTemplate = null!;

    /// <summary>From one row to the next.</summary>
    readonly float pitch = 48;
    readonly Dictionary<string, StandingRow> rows = [];

    /// <summary>Only where its rows are buttons.</summary>
    public event Action<Clan>? Selected;

    public void Show(IReadOnlyList<BattleClanData> clans)
    {
        foreach (var id in rows.Keys.Except(clans.Select(clan => clan.Id)).ToList())
        {
            rows[id].Node.Destroy();
            rows.Remove(id);
        }
        foreach (var (index, clan) in clans.Index())
        {
            var place = new Vector2(0, -index * pitch);
            if (!rows.TryGetValue(clan.Id, out var row))
            {
                row = rows[clan.Id] = rowTemplate.Copy(Node).Need<StandingRow>();
                row.Node.Place = place;
                row.Bind(clan.Id);
                row.Node.Get<Button>()?.Clicked += () => Selected?.Invoke(row.Clan);
            }
            row.ShowWins(clan.Score, clans[0].Score, MoveTime);
            Tween.Stop(row.Node);
            row.Node.Move(place, MoveTime).Ease(Ease.InOutQuad).On(Loop.Real);
        }
    }
}

/// <summary>A clan with its wins in the battle.</summary>
public sealed class StandingRow : Component
{
    readonly EmblemView emblem = null!;
    readonly Label? titleText;
    readonly Label scoreText = null!;

    readonly Node? ownMark;

    /// <summary>Only one of the two bars is seen.</summary>
    readonly Panel ownBar = null!;
    readonly Panel rivalBar = null!;

    /// <summary>The wins, and how much of the bar they fill.</summary>
    Vector2 shown;

    public Clan Clan { get; private set; } = null!;

    public void Bind(string clanId)
    {
        var state = ClanCore.Current.State;
        var isOwn = state.IsUserClan(clanId);
        (ownBar.Node.Active, rivalBar.Node.Active) = (isOwn, !isOwn);
        ownMark?.Active = isOwn;
        if (isOwn)
            // it passes over the others
            Node.Index = int.MaxValue;
        ShowClan(isOwn ? state.Clan.Needed() : ClanCore.Current.ClanCache.GetClan(clanId));
        if (!isOwn)
            Load().Forget();
    }

    /// <param name="most">So many fill the bar.</param>
    public void ShowWins(double wins, double most, float seconds)
    {
        Tween.Stop(this);
        var end = new Vector2((float)wins, (float)(wins / Math.Max(1, most)));
        Tween.To(this, () => shown, Draw, end, seconds).On(Loop.Real);
    }

    void Draw(Vector2 value)
    {
        shown = value;
        scoreText.Text = $"{MathF.Round(value.X)}";
        ownBar.Share = rivalBar.Share = value.Y;
    }

    void ShowClan(Clan clan)
    {
        Clan = clan;
        emblem.Show(clan.Icon);
        titleText?.Text = clan.Title;
    }

    async Task Load()
    {
        var answer = await ClanCore.Current.ClanCache.LoadClanAsync(Clan.Id);
        if (!answer.Success)
            DebugUtils.WarningMsg(this, $"LoadClan: {answer.ErrorCode}; {answer.ErrorMessage}");
        else if (!Gone)
            ShowClan(answer.Result);
    }
}
