using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Bonuses;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Bonuses;

/// <summary>A card for each global bonus. A system of the world drives it, and is answered through entities.</summary>
public sealed class GBonusCanvas : WindowCanvas, IGBonusCanvas
{
    readonly Node rootItem = null!;
    readonly Node itemTemplate = null!;
    readonly TipsAnimationContainer tips = null!;
    readonly Dictionary<Entity, GBonusItem> spawnedItems = [];
    Entity entity;

    public bool HasItem(Entity entity) => spawnedItems.ContainsKey(entity);

    public void CreateItem(IBonusValuesViewModel viewModel, Entity entity)
    {
        var card = spawnedItems[entity] = itemTemplate.Copy(rootItem).Need<GBonusItem>();
        card.InitActivation(viewModel, entity, tips, SendAdsEvent);
    }

    public void ReleaseItem(Entity entity)
    {
        if (spawnedItems.Remove(entity, out var card))
            card.Node.Destroy();
    }

    public void MainUpdate()
    {
        if (Node.ActiveInTree)
            foreach (var card in spawnedItems.Values)
                card.UpdateView();
    }

    protected override void Created()
    {
        entity = DI.Need<IGameController>().World.CreateEntity(EntityType.Const);
        entity.Set(new CanvasGBonusReference(this));
        base.Created();
    }

    protected override void Destroyed()
    {
        if (entity.Exists)
            entity.Tag<Destroy>();
        base.Destroyed();
    }

    void SendAdsEvent() => entity.World.CreateEntity(EntityType.Const).Tag<AdsEventSuccessTag>();
}

sealed class BonusesScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables) => tables.Window<GBonusCanvas>(RoutKeys.Hub.gBonus, "ui/bonuses/GBonus");
}
