using Vendral.Clans.Events;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Versus;

/// <summary>The map of the versus event, from which the player goes to fight for its points.</summary>
public sealed class VersusEventMapFragment : ClanFragment, IDrag
{
    const float FocusTime = .2f;
    const int FewestEndStars = 3;
    const int MostEndStars = 5;

    readonly Scroll mainScrollView = null!;
    readonly Node mapControllerRoot = null!;

    /// <summary>In its middle lies the point that the player looks at.</summary>
    readonly Node spectateArea = null!;
    readonly Button closeArea = null!;
    readonly Node subMenuRect = null!;
    readonly Fade statisticsTab = null!;
    readonly VersusEventClanPreviewController[] topBarClans = [];
    readonly Countdown eventTimer = null!;
    readonly Node eventEndedContainer = null!;
    readonly Button refreshButton = null!;
    readonly Node refreshImage = null!;
    readonly Button statisticsButton = null!;
    readonly Button afterEndTakeRewardButton = null!;

    /// <summary>By the type of their points.</summary>
    readonly Dictionary<string, VersusEventAttackSubMenuController> subMenuList = [];

    /// <summary>The one that is open.</summary>
    VersusEventAttackSubMenuController? subMenu;
    VersusEvent versus = null!;
    long shownTime;
    bool isAttacking;

    [Optional]
    VersusEventMapController map = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.VersusEventMap;

    public override bool BackRequest() => CloseSubMenu() || base.BackRequest();

    /// <summary>The chest may have been taken meanwhile.</summary>
    public override void OnFocus() => UpdateData();

    /// <summary>With a place's panel open the map stands still, and a pull over it must not carry the page away.</summary>
    public bool Takes(Vector2 direction) => subMenu != null;

    public void Ready(PointerEvent e) { }

    public void Begin(PointerEvent e) { }

    public void Drag(PointerEvent e) { }

    public void End(PointerEvent e) { }

    protected override void Started()
    {
        base.Started();
        versus = VersusEvent.Current.Needed();
        map = Templates.Build<VersusEventMapController>(VersusEventViewConfig.Current.MapController, mapControllerRoot);
        foreach (var point in map.MapPoints)
        {
            point.Inject(versus);
            point.OnItemClick += OnMapPointClick;
        }
        closeArea.Clicked += () => CloseSubMenu();
        refreshButton.Clicked += Refresh;
        statisticsButton.Clicked += ShowStatistic;
        afterEndTakeRewardButton.Clicked += ShowStatistic;
        versus.OnEventStateChanged += OnEventStateChanged;
        UpdateData();
        mainScrollView.At = new(.5f, 1);
        if (map.MapPoints.FirstOrDefault(point => point.HasResult) is { } fought)
            mainScrollView.Content.Place = GetPlaceToLookAt(fought, mainScrollView.Node);
        if (versus.Data is { BattleFinished: true } data)
            foreach (var point in map.MapPoints)
                if (data.VersusEventPointsResultsData.EndPointList.Contains(point.Id - 1))
                    point.DropStars(Rng.Looks.Range(FewestEndStars, MostEndStars + 1));
        foreach (var point in map.MapPoints)
            point.ShowResult().Forget();
        if (!versus.State.VersusEventShowed)
            VNGC.Features.Alerts().AddAlert(new VersusEventTutorialAlert());
        if (versus.Data == null)
            Run(versus.GetMainInfo, _ => { });
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        versus.OnEventStateChanged -= OnEventStateChanged;
    }

    protected override bool ProcessBackPress() => CloseSubMenu() || base.ProcessBackPress();

    protected override void Update()
    {
        if (versus.Data == null || shownTime == TimeModule.ActualTime)
            return;
        shownTime = TimeModule.ActualTime;
        versus.KeepFresh();
        subMenu?.UpdateTimer();
        foreach (var point in map.MapPoints)
            point.UpdateTimer();
    }

    /// <summary>Who is no member any more has nothing to do here. Only a chest that he has won stays open.</summary>
    void OnEventStateChanged(ClanEvent changed)
    {
        if (Core.State.Role.IsClanMember())
        {
            UpdateData();
            return;
        }
        VNGC.Features.Alerts()
            .Withdraw(alert =>
                alert
                    is VersusEventTutorialAlert
                        or VersusEventEnergyPurchaseAlert
                        or VersusEventChestsAlert
                        or VersusEventChestAlert { IsRewardInfo: true }
            );
        CloseRequest();
    }

    void UpdateData()
    {
        if (Gone || versus.Data is not { } data)
            return;
        eventTimer.Node.Active = !data.BattleFinished;
        eventEndedContainer.Active = data.BattleFinished;
        eventTimer.Run(() => data.EndTime - TimeModule.ActualTime);
        afterEndTakeRewardButton.Node.Active = versus.IsRewardDue && subMenu == null;
        foreach (var (i, plate) in topBarClans.Index())
        {
            plate.Node.Active = i < data.ClanList.Count;
            if (plate.Node.Active)
                plate.SetData(data.ClanList[i], data);
        }
        foreach (var point in map.MapPoints)
            point.UpdateData(data);
        if (data.BattleFinished)
        {
            // with the list open, that alone would close, and the chest stay hidden
            subMenu?.Collapse();
            CloseSubMenu();
        }
        else
            subMenu?.UpdateData();
    }

    void Refresh()
    {
        Tween.Stop(refreshImage);
        refreshImage.Angle = 0;
        refreshImage.Turn(-360, 1).On(Loop.Real);
        versus.GetMainInfo().Forget();
    }

    void ShowStatistic() => FragmentsSystem.Show<VersusEventFragment>(new() { ReturnIfAlreadyShown = false });

    /// <summary>Brings it into the middle, and the others out of sight.</summary>
    void OnMapPointClick(IVersusEventMapPoint point)
    {
        if (subMenu != null)
            return;
        subMenu = SubMenuOf(point.Type);
        subMenu.Show(point);
        (closeArea.Node.Active, mainScrollView.On) = (true, false);
        statisticsTab.FadeOut();
        afterEndTakeRewardButton.Node.Active = false;
        foreach (var other in map.MapPoints)
            other.Node.Need<Fade>().FadeTo(other.MapPoint == point ? 1 : 0);
        var (chosen, content) = (map.MapPoints.First(other => other.MapPoint == point), mainScrollView.Content);
        chosen.SetAdditionalContainerActive(false);
        Tween.Stop(content);
        content.Move(GetPlaceToLookAt(chosen, spectateArea), FocusTime).On(Loop.Real);
    }

    /// <summary>Where the map has to be for a point to lie in the middle of an area, or as near to it as the map's edges let it.</summary>
    Vector2 GetPlaceToLookAt(VersusEventPointController point, Node area)
    {
        var content = mainScrollView.Content;
        var parent = content.Parent.Needed();
        var (low, high) = (parent.ToLocal(area.WorldRect.Low), parent.ToLocal(area.WorldRect.High));
        var (mapLow, mapHigh) = (parent.ToLocal(content.WorldRect.Low), parent.ToLocal(content.WorldRect.High));
        var by = (low + high) / 2 - parent.ToLocal(point.Node.WorldRect.Centre);
        return content.Place + Vector2.Min(Vector2.Max(by, high - mapHigh), low - mapLow);
    }

    /// <summary>Only its list where that is open; false where there is nothing to close.</summary>
    bool CloseSubMenu()
    {
        if (subMenu == null)
            return false;
        if (subMenu.Collapse())
            return true;
        subMenu.Hide();
        subMenu = null;
        (closeArea.Node.Active, mainScrollView.On) = (false, true);
        statisticsTab.FadeIn();
        afterEndTakeRewardButton.Node.Active = versus.IsRewardDue;
        foreach (var point in map.MapPoints)
        {
            point.Node.Need<Fade>().FadeTo(1);
            point.SetAdditionalContainerActive(true);
        }
        return true;
    }

    VersusEventAttackSubMenuController SubMenuOf(string type)
    {
        if (subMenuList.TryGetValue(type, out var known))
            return known;
        var menu = VersusEventViewConfig.Current.SubMenuConfig.Build<VersusEventAttackSubMenuController>(
            type,
            subMenuRect
        );
        menu.Inject(versus);
        menu.OnAttackClick += point => AttackMapPoint(point).Forget();
        return subMenuList[type] = menu;
    }

    async Task AttackMapPoint(IVersusEventMapPoint point)
    {
        if (!versus.HasEnergy && versus.EnergyRestoreCount > 0)
        {
            VNGC.Features.Alerts().AddAlert(new VersusEventEnergyPurchaseAlert());
            return;
        }
        if (isAttacking || versus.GetRestOf(point.Id) > 0)
            return;
        isAttacking = true;
        var battle = await versus.StartBattle(point.Id);
        isAttacking = false;
        // he may have fought on another computer
        if (!Gone && battle.ErrorCode == ClanErrorCodes.NotAllowed)
            versus.GetMainInfo().Forget();
    }
}
