using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Clans.Versus;

/// <summary>The way from the landing to the versus event: how the clans stand, and whether a chest waits.</summary>
public sealed class VersusEventSectionController : GameSection
{
    const string EventsKey = "clan_battle";

    readonly VersusEventClanPreviewController[] clanPreviewControllers = [];
    readonly Node battleRoot = null!;
    readonly VersusEventEnergyController energyController = null!;
    readonly Node rewardRoot = null!;
    readonly Label clanPosInfoText = null!;
    readonly Label takeRewardText = null!;
    readonly Node chestMark = null!;
    VersusEvent? versus;
    long shownTime;

    public override event Block? OnShow;
    public override event Block? OnHide;

    /// <summary>The server offers it to this member.</summary>
    static bool IsEventAvailable =>
        ClanCore.Current.State is { Role: > ClanRole.None, Events: { } events } && events.Has(EventsKey);

    public override void SetData(ILanding landing)
    {
        versus = VersusEvent.Current;
        Node.Need<Button>().Clicked += Open;
        versus?.OnEventStateChanged += OnEventStateChanged;
        if (versus != null)
            energyController.Inject(versus);
        UpdateInfo();
    }

    public override void UpdateInfo()
    {
        if (versus is not { IsVersusEnabled: true, Data: { } data } || !IsEventAvailable)
        {
            OnHide.SafeInvoke();
            return;
        }
        OnShow.SafeInvoke();
        var ranked = data.ClanList.OrderBy(clan => versus.GetPlaceByClanId(clan.Id)).ToList();
        foreach (var (i, preview) in clanPreviewControllers.Index())
        {
            preview.Node.Active = i < ranked.Count;
            if (preview.Node.Active)
                preview.SetData(ranked[i], data);
        }
        (battleRoot.Active, rewardRoot.Active) = (!data.BattleFinished, data.BattleFinished);
        clanPosInfoText.Localize("VNGC_CLAN_VERSUS_PLACE", data: $"{versus.GetCurrentPlaceByClan()}");
        takeRewardText.Localize(versus.IsRewardDue ? "CLANS_VERSUS_CHEST_WAITS" : "CLANS_VERSUS_OVER");
        chestMark.Active = versus.IsRewardDue;
    }

    protected override void Destroyed() => versus?.OnEventStateChanged -= OnEventStateChanged;

    protected override void Update()
    {
        if (versus?.Data == null || shownTime == TimeModule.ActualTime)
            return;
        shownTime = TimeModule.ActualTime;
        versus.KeepFresh();
        energyController.UpdateTimer();
    }

    void OnEventStateChanged(ClanEvent changed) => UpdateInfo();

    static void Open()
    {
        if (IsEventAvailable && VersusEventScreens.OpenMap())
            ClanPanelsController.Current.Close();
    }
}
