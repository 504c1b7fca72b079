using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.Meta.Shop;

/// <summary>Fills the box of keys from the player's wins, and sells it once it is full.</summary>
public sealed class KeysBox
{
    const string Target = "keys_box";

    readonly KeysBoxConfig config = DI.Need<HubConfig>().KeysBox;
    readonly ShopState shop = DI.Need<GameState>().ShopState;

    public KeysBoxInfo Info => shop.KeysBoxInfo;
    public int Count => Info.Count.Value;
    public int MaxKeys => config.MaxKeys;

    /// <summary>Until the last chance to buy it.</summary>
    public double SecondsLeft => Info.CompleteTime - TimeModule.TotalTime;

    /// <summary>The player is told once that it is full, and once that its time is over.</summary>
    public bool IsAlertDue => Info.IsFull && (!Info.ShowFullAlert || Info.IsTimeCompleted && !Info.ShowLastChanceAlert);

    /// <summary>What falls into the box beside the keys that the player wins.</summary>
    public int ShareOf(double keysWon) => (int)(keysWon * config.RewardFactor);

    public void Fill(double keysWon)
    {
        if (ShareOf(keysWon) > 0)
            Info.Add(ShareOf(keysWon));
    }

    public Purchase Offer() =>
        new(new(CurrencyType.Hard, config.Price), Target, Deliver) { IsOffered = () => Info.IsFull };

    public void Empty()
    {
        Info.ResetBox();
        shop.ForceSave();
    }

    /// <summary>Its alert is on the screen.</summary>
    public void MarkShown()
    {
        Info.SetFullAlertState(true);
        Info.SetLastChanceAlertState(Info.IsTimeCompleted);
        shop.SaveSoon();
    }

    void Deliver()
    {
        DI.Need<Granter>().Grant(RewardCause.Shop, new CurrencyReward(CurrencyType.Keys, MaxKeys));
        Empty();
    }
}
