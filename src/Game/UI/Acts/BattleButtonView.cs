using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Acts;

/// <summary>The button that begins an act's battle, with what that pays.</summary>
public sealed class BattleButtonView : UIButton
{
    readonly Node rootRewards = null!;
    readonly Node rewardTemplate = null!;

    public void UpdateView(BattleButtonViewModel model, int locationIndex)
    {
        var views = UiConfig.Current.CurrenciesConfig;
        var factor = AmountUtils.ToTimesString($"{model.GetRewardFactor(locationIndex)}", "×{0}");
        rootRewards.Fill(
            model.GetAvailableCurrencyTypes(locationIndex),
            rewardTemplate,
            (item, type) =>
            {
                item.Below<AddressableSpriteView>().Single().SetSprite(views.GetCurrencyView(type).Needed().Icon);
                var label = item.Below<Label>().Single();
                // it is for gold alone
                (label.Text, label.Node.Active) = (factor, type == CurrencyType.Soft);
            }
        );
    }
}

/// <summary>Which currencies the battles of an act pay.</summary>
public sealed class BattleButtonViewModel(GameState state)
{
    /// <summary>A saved reward up to this amount is none.</summary>
    const double Trifle = .01;

    StorylineState Storyline => state.ActivitiesState.Storyline;

    public string GetRewardFactor(int locationIndex) =>
        AmountUtils.ToPlainString(GetLocationInfo(locationIndex).RewardFactor);

    public IEnumerable<CurrencyType> GetAvailableCurrencyTypes(int locationIndex)
    {
        var info = GetLocationInfo(locationIndex);
        var saved = info.GetSaveReward().OfType<CurrencyReward>().Where(r => r.Amount > Trifle).ToList();
        return Enum.GetValues<CurrencyType>()
            .Where(type => type != CurrencyType.Battle)
            .Where(type => IsAvailableCurrency(type, info, locationIndex) || saved.Exists(r => r.Currency == type))
            .Order();
    }

    bool IsAvailableCurrency(CurrencyType type, LocationInfo info, int locationIndex)
    {
        if (Storyline.IsRehearsal(locationIndex) && type != CurrencyType.Soft)
            return false;
        if (type == CurrencyType.Keys)
            return state.ShopState.KeysStorageInfo.HasRoom;
        var rewards = info.Data.Waves[info.CurrentWave].Rewards.OfType<CurrencyReward>();
        return rewards.Where(r => r.Currency == type).Sum(r => r.Amount) > 0
            || type == CurrencyType.Soft
                && (info.RewardFactor > 0 || state.MetaState.PropertiesInfo.IsOpened(UnitPropertyKeys.rewardUnitSoft));
    }

    LocationInfo GetLocationInfo(int index) =>
        Storyline.Locations[Math.Clamp(index, 0, Storyline.Locations.Length - 1)];
}
