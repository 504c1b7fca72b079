using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Versus;

/// <summary>Slides in beside a point of the map: what it is worth, who fights for it, and the way into the battle.</summary>
public sealed class VersusEventAttackSubMenuController : Component
{
    const float SlideTime = .2f;

    readonly Label nameText = null!;
    readonly Label winReward = null!;
    readonly Label captureReward = null!;
    readonly VersusEventClanPreviewController[] clanRows = [];
    readonly Node elementTemplate = null!;
    readonly Node userListParent = null!;
    readonly Node nobodyNote = null!;
    readonly VersusEventSubMenuExpandController expandController = null!;
    readonly VersusEventEnergyController energyController = null!;
    readonly Button startBattleButton = null!;
    readonly Button buyEnergyButton = null!;
    readonly Label buyEnergyText = null!;
    readonly Node startBattleInactiveContainer = null!;
    readonly Label restrictText = null!;
    VersusEvent versus = null!;

    public event Block<IVersusEventMapPoint>? OnAttackClick;

    /// <summary>Null while it is out of sight.</summary>
    public IVersusEventMapPoint? CurrentMapPoint { get; private set; }

    public void Inject(VersusEvent versusEvent)
    {
        versus = versusEvent;
        energyController.Inject(versus);
    }

    public void Show(IVersusEventMapPoint point)
    {
        CurrentMapPoint = point;
        expandController.SetExpanded(false, force: true);
        UpdateData();
        Node.Active = true;
        Tween.Stop(Node);
        Node.Place = Node.Place with { X = Node.Size.X };
        Node.MoveX(0, SlideTime).On(Loop.Real);
    }

    public void Hide()
    {
        CurrentMapPoint = null;
        Tween.Stop(Node);
        Node.MoveX(Node.Size.X, SlideTime).Ease(Ease.InQuad).On(Loop.Real).OnEnd(() => Node.Active = false);
    }

    /// <summary>False where the list was not open.</summary>
    public bool Collapse()
    {
        var wasExpanded = expandController.Expanded;
        expandController.SetExpanded(false);
        return wasExpanded;
    }

    public void UpdateData()
    {
        if (CurrentMapPoint is not { } point || versus.Data is not { } data)
            return;
        var index = point.Id - 1;
        nameText.Text = versus.GameModule.GetMapPointLocalization(point);
        winReward.Text = $"+{data.PointsScore.ElementAtOrDefault(index)}";
        captureReward.Text = $"+{data.VersusEventPointsResultsData.PointBonus.ElementAtOrDefault(index)}";
        ShowClans(data, point);
        ShowPlayers(data, index);
        UpdateTimer();
    }

    public void UpdateTimer()
    {
        if (CurrentMapPoint is not { } point || versus.Data is not { } data)
            return;
        energyController.UpdateTimer();
        var (energy, rest) = (versus.State.EnergyState, versus.GetRestOf(point.Id));
        var canBuy = energy.BuysLeft > 0 && versus.EnergyRestoreCount > 0;
        var restriction =
            data.BattleFinished ? VNGC.Localization.Get("CLANS_VERSUS_ENDED")
            : !versus.GameModule.CanAttackPoint(point) ? versus.GameModule.GetAttackRestrictLocalized(point)
            : rest > 0 ? Rests(rest)
            : !versus.HasEnergy && !canBuy ? Rests(energy.EnergyRegenDate - TimeModule.ActualTime)
            : null;
        startBattleInactiveContainer.Active = restriction != null;
        restrictText.Text = restriction ?? "";
        startBattleButton.Node.Active = restriction == null && versus.HasEnergy;
        buyEnergyButton.Node.Active = restriction == null && !versus.HasEnergy;
    }

    protected override void Created()
    {
        startBattleButton.Clicked += Attack;
        buyEnergyButton.Clicked += Attack;
        buyEnergyText.Localize("CLANS_VERSUS_BUY_ENERGY");
    }

    void Attack()
    {
        if (CurrentMapPoint is { } point)
            OnAttackClick.SafeInvoke(point);
    }

    void ShowClans(VersusEventData data, IVersusEventMapPoint point)
    {
        var clans = data.ClanList.OrderByDescending(Count).ToList();
        for (var i = 0; i < clanRows.Length; i++)
        {
            clanRows[i].Node.Active = i < clans.Count;
            if (i < clans.Count)
                clanRows[i].SetData(clans[i], data, Count(clans[i]), isDamage: point.IsBossPoint);
        }

        long Count(Clan clan) =>
            point.IsBossPoint ? data.BossDamage.GetValueOrDefault(clan.Id) : data.GetStars(clan.Id, point.Id - 1);
    }

    void ShowPlayers(VersusEventData data, int index)
    {
        var fighters = data
            .PlayerList.Select(player => (player.Id, Stars: StarsOf(player.Id)))
            .Where(player => player.Stars > 0)
            .OrderByDescending(player => player.Stars)
            .ToList();
        nobodyNote.Active = fighters.Count == 0;
        userListParent.Fill(
            fighters,
            elementTemplate,
            (row, player) => row.Need<VersusEventPlayerInfoController>().SetData(player.Id, player.Stars)
        );

        int StarsOf(string playerId) => data.UserPoints.GetValueOrDefault(playerId)?.ElementAtOrDefault(index) ?? 0;
    }

    static string Rests(long seconds) =>
        VNGC.Localization.Get("CLANS_VERSUS_AGAIN_IN", [DateUtils.BuildHHMMSS(seconds)]);
}

/// <summary>A list that can be pulled open over a part of the screen.</summary>
[SharesNames]
public sealed class VersusEventSubMenuExpandController : Component
{
    const float Time = .3f;
    readonly int defaultHeight = 128;
    readonly int expandedHeight = 204;
    readonly Button button = null!;
    readonly Node buttonGraphics = null!;
    readonly Scroll scroll = null!;

    public bool Expanded { get; private set; }

    /// <param name="force">At once.</param>
    public void SetExpanded(bool expanded, bool force = false)
    {
        if (Expanded == expanded && !force)
            return;
        Expanded = expanded;
        buttonGraphics.Scale = new(1, expanded ? -1 : 1);
        if (!expanded)
            scroll.GoTo(new(0, 1), force ? 0 : Time).On(Loop.Real);
        var (sizing, height) = (Node.Need<Sizing>(), expanded ? expandedHeight : defaultHeight);
        Tween.Stop(Node);
        Tween
            .To(Node, () => sizing.Min, size => sizing.Min = size, sizing.Min with { Y = height }, force ? 0 : Time)
            .On(Loop.Real);
    }

    protected override void Created() => button.Clicked += () => SetExpanded(!Expanded);
}

/// <summary>The player's energy, and when the next one comes.</summary>
public sealed class VersusEventEnergyController : Component
{
    readonly Label energyText = null!;
    readonly Label energyTimerText = null!;
    VersusEvent versus = null!;

    public void Inject(VersusEvent versusEvent) => versus = versusEvent;

    public void UpdateTimer()
    {
        var energy = versus.State.EnergyState;
        energyText.Text = $"{energy.CurrentEnergy}/{energy.MaxEnergy}";
        energyTimerText.Node.Active = energy.CurrentEnergy < energy.MaxEnergy && energy.EnergyRegenDate >= 0;
        energyTimerText.Text = DateUtils.BuildMMSS(energy.EnergyRegenDate - TimeModule.ActualTime);
    }
}

/// <summary>A player with the stars that he has won.</summary>
public sealed class VersusEventPlayerInfoController : Component
{
    readonly PersonBlock person = null!;
    readonly Label starCountText = null!;
    readonly Node selectedBG = null!;
    readonly Label? playerPosText;
    readonly Label? contributionText;

    /// <param name="place">From 1.</param>
    /// <param name="contribution">In percent of his clan's.</param>
    public void SetData(string playerId, int stars, int place = 0, int contribution = 0)
    {
        person.Show(playerId);
        starCountText.Text = $"+{stars}";
        selectedBG.Active = playerId == ClanCore.Current.Game.PlayerId;
        playerPosText?.Text = $"{place}";
        contributionText?.Localize("VNGC_CLAN_VERSUS_CONTRIBUTION", data: $"{contribution}");
    }
}
