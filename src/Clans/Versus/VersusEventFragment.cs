using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Versus;

/// <summary>How the clans stand, what the player's clan holds and who has done most for it; after the end, his chest.</summary>
public sealed class VersusEventFragment : ClanFragment
{
    readonly TopBar topBar = null!;
    readonly VersusEventLeftBlockController leftBlock = null!;
    readonly Node pointTemplate = null!;
    readonly Node pointsParent = null!;
    readonly Node noPointsNote = null!;
    readonly VersusEventLidersController leaders = null!;
    VersusEvent versus = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.VersusEvent;

    protected override void Started()
    {
        base.Started();
        versus = VersusEvent.Current.Needed();
        versus.OnEventStateChanged += OnEventStateChanged;
        leftBlock.OnAdditionalInfoClick += () => VNGC.Features.Alerts().AddAlert(new VersusEventChestsAlert());
        leftBlock.OnTakeRewardClick += () => TakeReward().Forget();
        UpdateInfo();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        versus.OnEventStateChanged -= OnEventStateChanged;
    }

    protected override void Update() => versus.KeepFresh();

    void OnEventStateChanged(ClanEvent changed) => UpdateInfo();

    void UpdateInfo()
    {
        if (Gone)
            return;
        if (versus.Data is not { } data)
        {
            CloseRequest();
            return;
        }
        leftBlock.SetData(versus, data);
        var held = data.VersusEventPointsResultsData.EndPointList;
        noPointsNote.Active = held.Count == 0;
        pointsParent.Fill(
            held.Index(),
            pointTemplate,
            (row, point) =>
                row.Need<VersusEventCapturedPointController>().SetData(versus, data, point.Index + 1, point.Item)
        );
        leaders.SetData(data);
    }

    /// <summary>It is his at once; the counters wait until he has seen it.</summary>
    async Task TakeReward()
    {
        if (topBar.HoldsBalances)
            return;
        topBar.HoldsBalances = true;
        ShowLoader();
        await versus.TakeReward(() => topBar.HoldsBalances = false);
        if (!Gone)
            HideLoader();
    }
}

/// <summary>The podium with the time that is left, or with the place of the player's clan and his chest.</summary>
public sealed class VersusEventLeftBlockController : Component
{
    readonly Countdown eventTimer = null!;
    readonly Label placeText = null!;
    readonly VersusEventPodium podium = null!;
    readonly Label starCountText = null!;
    readonly Label pointAttachedText = null!;
    readonly VersusEventChestViewController chest = null!;
    readonly Label chestText = null!;
    readonly Button additionalInfoButton = null!;
    readonly Button takeRewardButton = null!;

    public event Block? OnAdditionalInfoClick;
    public event Block? OnTakeRewardClick;

    public void SetData(VersusEvent versus, VersusEventData data)
    {
        var place = versus.GetCurrentPlaceByClan();
        eventTimer.Node.Active = !data.BattleFinished;
        eventTimer.Run(() => data.EndTime - TimeModule.ActualTime);
        placeText.Node.Active = data.BattleFinished;
        placeText.Localize("VNGC_CLAN_VERSUS_CLAN_POS", data: $"{place}");
        podium.SetData(versus, data);
        starCountText.Text =
            $"{data.VersusEventPointsResultsData.ClansTotalPoints.GetValueOrDefault(ClanCore.Current.State.Clan?.Id ?? "")}";
        pointAttachedText.Text = VNGC.Localization.Get(
            "VNGC_CLAN_VERSUS_POINTS",
            data.VersusEventPointsResultsData.EndPointList.Count
        );
        chest.Initialize(place);
        (chestText.Node.Active, takeRewardButton.Node.Active) = (!data.BattleFinished, data.BattleFinished);
        var missing = data.MinStarsCount - data.UserTotalPoints.GetValueOrDefault(ClanCore.Current.Game.PlayerId);
        chestText.Localize(
            missing > 0 ? "CLANS_VERSUS_CHEST_NEEDS" : "CLANS_VERSUS_CHEST_NOW",
            data: StarsText(missing)
        );
        takeRewardButton.Interactable = versus.IsRewardDue;
        takeRewardButton
            .Node.Below<Label>(inactive: true)
            .Single()
            .Localize(
                versus.IsRewardDue ? "CLANS_VERSUS_TAKE"
                : data.RewardStatus == EventRewardStatus.RewardTaken ? "VNGC_CLAN_VERSUS_REWARD_TAKED"
                : "VNGC_CLAN_VERSUS_REWARD_NOT"
            );
    }

    internal static string StarsText(int stars) => VNGC.Localization.Get("VNGC_STAR_PLURAL", stars);

    protected override void Created()
    {
        additionalInfoButton.Clicked += () => OnAdditionalInfoClick.SafeInvoke();
        takeRewardButton.Clicked += () => OnTakeRewardClick.SafeInvoke();
    }
}

/// <summary>A point that the player's clan holds.</summary>
public sealed class VersusEventCapturedPointController : Component
{
    readonly Label pointIdText = null!;
    readonly Label pointNameText = null!;
    readonly Label starCountText = null!;

    /// <param name="number">Its place in the list.</param>
    /// <param name="index">On the map, from 0.</param>
    public void SetData(VersusEvent versus, VersusEventData data, int number, int index)
    {
        pointIdText.Text = $"{number}";
        pointNameText.Text = versus.GameModule.GetPointById(index + 1) is { } point
            ? versus.GameModule.GetMapPointLocalization(point)
            : "";
        starCountText.Text = $"+{data.VersusEventPointsResultsData.PointBonus.ElementAtOrDefault(index)}";
    }
}

/// <summary>
/// The clan's members by their stars. A line parts those who have too few for a chest, and while the player's own row is
/// out of sight, a mark at the lower edge stands for it.
/// </summary>
[SharesNames]
public sealed class VersusEventLidersController : Component
{
    const float ScrollTime = .3f;

    readonly Scroll scroll = null!;
    readonly Node rowTemplate = null!;
    readonly Node spawnParent = null!;
    readonly Node playerWithoutRewardTemplate = null!;

    /// <summary>Stands over those who get a chest.</summary>
    readonly Node leadersTitle = null!;
    readonly EdgeAnchoredMark ownMark = null!;
    readonly VersusEventPlayerInfoController ownPlace = null!;
    Node? ownRow;

    public void SetData(VersusEventData data)
    {
        ownRow = null;
        foreach (var row in spawnParent.Children.ToArray())
            row.Destroy();
        var ranked = data.UserTotalPoints.OrderByDescending(player => player.Value).ToList();
        leadersTitle.Active = ranked.Exists(player => player.Value >= data.MinStarsCount);
        var all = Math.Max(1, ranked.Sum(player => (long)player.Value));
        var isParted = false;
        foreach (var ((player, stars), place) in ranked.Zip(GetPlaces([.. ranked.Select(player => player.Value)])))
        {
            if (!isParted && stars < data.MinStarsCount)
            {
                isParted = true;
                playerWithoutRewardTemplate
                    .Copy(spawnParent)
                    .Below<Label>()
                    .Single()
                    .Localize(
                        "VNGC_CLAN_VERSUS_PLAYERS_WITHOUT_REWARD_DESCRIPTION",
                        data: VersusEventLeftBlockController.StarsText(data.MinStarsCount)
                    );
            }
            var row = rowTemplate.Copy(spawnParent);
            Show(row.Need<VersusEventPlayerInfoController>());
            if (player != ClanCore.Current.Game.PlayerId)
                continue;
            ownRow = row;
            Show(ownPlace);

            void Show(VersusEventPlayerInfoController view) =>
                view.SetData(player, stars, place, (int)(stars * 100L / all));
        }
    }

    protected override void Created() => ownMark.Node.Need<Button>().Clicked += ScrollToOwn;

    protected override void LateUpdate()
    {
        var window = scroll.Node.WorldRect;
        if (ownRow?.WorldRect.Centre.Y is { } middle && (middle < window.Low.Y || middle > window.High.Y))
            ownMark.Show();
        else
            ownMark.Hide();
    }

    void ScrollToOwn()
    {
        if (ownRow == null)
            return;
        var (content, height) = (scroll.Content.WorldRect, scroll.Node.WorldRect.Height);
        var low = ownRow.WorldRect.Centre.Y - height / 2 - content.Low.Y;
        scroll.GoTo(new(0, Math.Clamp(low / (content.Height - height), 0, 1)), ScrollTime).On(Loop.Real);
    }

    /// <summary>Equal ones share a place, and the next gets the next number; but each who has none has a place of his own.</summary>
    internal static IEnumerable<int> GetPlaces(IReadOnlyList<int> ranked)
    {
        var place = 0;
        for (var i = 0; i < ranked.Count; i++)
            yield return i == 0 || ranked[i] == 0 || ranked[i] != ranked[i - 1] ? ++place : place;
    }
}
