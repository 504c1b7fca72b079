using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.UI.Collections;

/// <summary>What the content says about a card, whoever owns it.</summary>
public sealed record HeroCard(
    UnitBlueprintData Blueprint,
    Description Description,
    SkeletonViewData Figure,
    RarityViewItem Look
)
{
    /// <summary>Of a figure in the enemy's colours.</summary>
    public const string EnemySkin = "2";
    const string PlayerSkin = "1";

    public string Key => Blueprint.Id;
    public RaritySlot Rarity => Look.Rarity;

    /// <summary>Tells where more of them come from: members of a clan give away no legendary ones.</summary>
    public string SourcesKey => ClanCards.AmountAsked(Rarity) > 0 ? "HEROES_NEED_CARDS" : "HEROES_NEED_CHESTS";

    static IConfigsProvider Configs => DI.Need<IConfigsProvider>();

    /// <summary>Null for a free place, and for a key of an old save that the game knows no more.</summary>
    public static HeroCard? Find(string key)
    {
        if (key.Length == 0)
            return null;
        var description = Configs.GetConfig<BlueprintsConfig>().Needed().GetUnitDescriptionById(key, out var blueprint);
        if (blueprint?.GetComponent<SkeletonAssetComponent>() is not { } figure)
        {
            DebugUtils.Warning(nameof(HeroCard), $"There is no unit {key} to show on a card.");
            return null;
        }
        return new(blueprint, description, figure.Data, LookOf(key));
    }

    /// <summary>Units that nobody can collect count as common.</summary>
    public static RarityViewItem LookOf(string key)
    {
        var rarity = DI.Need<CardsConfig>().Cards.Find(c => c.Key == key)?.Rarity ?? RaritySlot.Common;
        return Configs.GetConfig<UiConfig>().Needed().RarityViewConfig.GetRarityViewItem(rarity).Needed();
    }

    /// <summary>Lets a view show the unit at rest, in the player's colours.</summary>
    public void Dress(SkeletonView view) => Dress(view, Figure, PlayerSkin);

    /// <summary>The same in the colours in which the enemy sends him.</summary>
    public void DressAsEnemy(SkeletonView view) => Dress(view, Figure, EnemySkin);

    /// <summary>Lets a view show who stands on this tower. False where nobody does.</summary>
    public bool DressCrew(SkeletonView view)
    {
        var id = Blueprint.GetComponent<TowerEquipSlotUnitSkeletonComponent>()?.IdSkeleton;
        if (id == null || Configs.GetConfig<UnitsViewConfig>().Needed().GetSkeleton(id) is not { } crew)
            return false;
        Dress(view, crew, PlayerSkin);
        return true;
    }

    static void Dress(SkeletonView view, SkeletonViewData figure, string skin)
    {
        view.Skeleton.Set(Wardrobe.Take(view.Node, figure.Figure), skin);
        view.Skeleton.Play("idle_1", true);
        view.Skeleton.Update(0);
    }
}
