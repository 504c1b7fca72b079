using Vendral.Game.Battle.Components;
using Vendral.Game.Data;
using Vendral.Game.Data.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Collections;

/// <summary>What the content says about a card, whoever owns it.</summary>
public sealed record HeroCard(
    UnitBlueprintData Blueprint,
    Description Description,
    SkeletonViewData Figure,
    RaritySlot Rarity,
    RarityViewItem Look
)
{
    public string Key => Blueprint.Id;

    /// <summary>Null for a free place, and for a key of an old save that the game knows no more.</summary>
    public static HeroCard? Find(string key)
    {
        if (key.Length == 0)
            return null;
        var configs = DI.Get<IConfigsProvider>("core")!;
        var description = configs.GetConfig<BlueprintsConfig>()!.GetUnitDescriptionById(key, out var blueprint);
        if (blueprint?.GetComponent<SkeletonAssetComponent>() is not { } figure)
        {
            DebugUtils.Warning(nameof(HeroCard), $"There is no unit {key} to show on a card.");
            return null;
        }
        var rarity = DI.Get<CardsConfig>("core")!.Cards.Find(c => c.Key == key)?.Rarity ?? RaritySlot.Common;
        var look = configs.GetConfig<UiConfig>()!.RarityViewConfig.GetRarityViewItem(rarity)!;
        return new(blueprint, description, figure.Data, rarity, look);
    }

    /// <summary>Lets a view show the unit at rest, in the player's colours.</summary>
    public void Dress(SkeletonView view)
    {
        view.Skeleton.Set(Assets.Load<Look>(Figure.Figure), "1");
        view.Skeleton.Play("idle_1", true);
        view.Skeleton.Update(0);
    }
}
