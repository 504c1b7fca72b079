using System.Text.Json.Nodes;
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Battles;

/// <summary>What the player can take after a battle: his share of the clan's prize, and that for his own place.</summary>
public sealed class BattleRewards : Component
{
    readonly PrizeRow clanPrizes = null!;
    readonly PrizeRow ownPrizes = null!;
    readonly Button takeButton = null!;
    BattleEvent battleEvent = null!;
    bool isTaking;

    /// <summary>One of the two may be left, if the server did not answer.</summary>
    public event Action? Taken;

    public void Show(BattleEvent battle)
    {
        // what is being taken stays until it flies
        if (isTaking)
            return;
        battleEvent = battle;
        Node.Active = battle.State == CardState.EndBattle;
        clanPrizes.Show(battle.ClanPrize);
        ownPrizes.Show(battle.OwnPrize);
    }

    protected override void Created() => takeButton.Clicked += () => Take().Forget();

    /// <summary>The counters rise when the rewards arrive, and what else they bring is announced after that.</summary>
    async Task Take()
    {
        var (topBar, alerts) = (Node.Above<Fragment>().Needed().Node.Below<TopBar>().Single(), VNGC.Features.Alerts());
        (isTaking, takeButton.Interactable, topBar.HoldsBalances) = (true, false, true);
        alerts.AddBlocker(this, AlertKinds.Default | AlertKinds.Badge);
        try
        {
            await TakeAll();
            if (Gone)
                return;
            (isTaking, takeButton.Interactable) = (false, true);
            Taken?.Invoke();
            await Until(() => VNGC.Features.DropItemSystem()?.IsFlying != true);
        }
        finally
        {
            topBar.HoldsBalances = false;
            alerts.RemoveBlocker(this);
        }
    }

    async Task TakeAll()
    {
        if (battleEvent.TakeBattleReward())
            clanPrizes.Fly();
        if (!battleEvent.CanTakeTopReward())
            return;
        var result = await battleEvent.TakeTopReward();
        if (!result.Success)
            ClanTexts.Warn("CLANS_NOTIF_ERROR_BATTLE_REWARD", result);
        else if (!Gone)
            ownPrizes.Fly();
    }
}

/// <summary>Some of the game's rewards side by side.</summary>
public sealed class PrizeRow : Component
{
    readonly Node rewardTemplate = null!;

    public void Show(JsonArray? prizes) =>
        Node.Fill(
            prizes ?? [],
            rewardTemplate,
            (view, prize) => view.Need<RewardViewController>().Inject(prize.Needed().ToJsonString())
        );

    /// <summary>Into the counters of the top bar.</summary>
    public void Fly()
    {
        foreach (var view in Node.Below<RewardViewController>())
            view.Fly();
    }
}
