using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shop.Gifts;

/// <summary>The shelf of gifts: a card for each kind that has one on offer.</summary>
public sealed class FreeContainer : Component, IShopSection
{
    const float RefreshTime = 1;

    readonly Node itemsRoot = null!;
    readonly Dictionary<FreeRewardType, FreeBaseShopCardItem> spawnedItems = [];
    readonly LazyInject<GameState> gameState = new();
    float updateTimeCache;

    FreeInfo FreeInfo => gameState.Value.ShopState.FreeInfo;

    public void Init(ShopCanvas shop, CompositeDisposable disp)
    {
        FreeInfo.Execute();
        foreach (var (kind, reward) in FreeInfo.ActiveRewards)
        {
            var card = spawnedItems.GetValueOrDefault(kind) ?? NewCard(kind);
            card?.Init(disp);
            card?.Show(reward);
        }
        FreeInfo
            .OnUpdate.Subscribe(reward => spawnedItems.GetValueOrDefault(reward.RewardType)?.Show(reward))
            .AddTo(disp);
    }

    protected override void Update()
    {
        if ((updateTimeCache += Loop.Real.Delta) <= RefreshTime)
            return;
        updateTimeCache = 0;
        FreeInfo.Execute();
    }

    /// <summary>Null, with a line in the log, where there is no template for it: the rest of the shop opens all the same.</summary>
    FreeBaseShopCardItem? NewCard(FreeRewardType kind)
    {
        var template = ShopConfig.Looks.GetFreeConfig(kind)?.Go;
        if (template?.Exists() == true)
            return spawnedItems[kind] = Templates.Build<FreeBaseShopCardItem>(template.AssetGUID, itemsRoot);
        DebugUtils.Error(nameof(FreeContainer), $"There is no card for gifts of the kind {kind}.");
        return null;
    }
}
