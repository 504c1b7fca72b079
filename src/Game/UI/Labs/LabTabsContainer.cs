/*
 * Keeps a row for each lab entity and shows the soonest finish on the tab. Init makes a world
 * entity that points back to this container and tags it as rendered; Disable trades that tag for a
 * release tag. A row in use is in both spawnedItems and sortingItems, and a released one waits in
 * spare. MainUpdate advances the rows, sets the tab's timer and sorts again when a row reports a
 * change.
 */
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Meta.Labs;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Labs;

/// <summary>The laboratory's tab with a row for each open lab, those that learn on top. A system of the world drives it.</summary>
public sealed class LabTabsContainer : Component, ITabController, ILabTabController
{
    readonly LabSelectTabButton labTab = null!;
    readonly Node labRows = null!;
    readonly Node labTemplate = null!;
    readonly PropContainer header = null!;
    readonly LocalizeKey localizeKey = new();
    readonly LocalizeKey labDescriptionKey = new();
    readonly LazyInject<ILabsUpgradeManager> labs = new();
    readonly Dictionary<Entity, LabItem> spawnedItems = [];

    /// <summary>Rows that wait for another lab.</summary>
    readonly Stack<LabItem> spare = [];
    List<LabItem> sortingItems = [];
    Entity entity;

    public Observable<ITabController> OnSelect => labTab.OnClick.Select(ITabController (_) => this);

    /// <summary>Each time that its page is shown. The tab is there once the laboratory is open.</summary>
    public void Init()
    {
        labTab.Node.Active = labs.Value.IsAvailableLabButton();
        labTab.Init(labs.Value.State.Config.Icon);
        // Init runs at each showing, so the entity is made only if there is none yet.
        if (!entity.Exists)
        {
            entity = DI.Need<IGameController>().World.CreateEntity(EntityType.Const);
            entity.Set(new ContainerLabReference(this));
        }
        entity.Tag<RenderedTag>();
    }

    public void Disable()
    {
        if (!entity.Exists)
            return;
        entity.Remove<RenderedTag>();
        entity.Tag<ReleaseViewTag>();
    }

    public void Switch(bool isActive)
    {
        labRows.Active = isActive;
        labTab.SwitchState(isActive);
        if (!isActive)
            return;
        header.SetText(VNGC.Localization.Get(localizeKey));
        header.SetIcon(labs.Value.State.Config.Icon);
        header.Explain(labDescriptionKey);
    }

    public bool HasItem(Entity entity) => spawnedItems.ContainsKey(entity);

    public void CreateItem(ILabValuesViewModel viewModel, Entity entity)
    {
        // The entity must have no row yet, which HasItem tells: a second one would replace the
        // entry here, while the first stayed in sortingItems out of ReleaseItem's reach. Init
        // follows for a spare row too, which binds it to its new lab.
        var row = spawnedItems[entity] = spare.TryPop(out var used) ? used : labTemplate.Copy(labRows).Need<LabItem>();
        row.Node.Active = true;
        sortingItems.Add(row);
        row.Init(viewModel, entity);
    }

    public void ReleaseItem(Entity entity)
    {
        if (!spawnedItems.Remove(entity, out var row))
            return;
        sortingItems.Remove(row);
        row.Node.Active = false;
        spare.Push(row);
    }

    public void UpdateSortingItems()
    {
        // The sort is stable and puts true before false. Rows A idle, B learning, C idle become B,
        // A, C with the indices 0, 1, 2.
        sortingItems = [.. sortingItems.OrderByDescending(row => row.IsLearnState)];
        foreach (var (index, row) in sortingItems.Index())
            row.UpdateSorting(index);
    }

    public void MainUpdate()
    {
        var (soonest, hasChanged) = (0L, false);
        foreach (var row in sortingItems)
        {
            // With |= each row is updated even after one has reported a change; || would skip the
            // rest.
            hasChanged |= row.MainUpdate();
            // A soonest of 0 means none found yet. Times left of 0, 50 and 30 take it from 0 to 50
            // to 30.
            if (row.Model.TimeLeft is > 0 and var left && (soonest == 0 || left < soonest))
                soonest = left;
        }
        labTab.SetTimer(soonest);
        if (hasChanged)
            UpdateSortingItems();
    }

    public void UpdateButtonCounterText(int counter) => labTab.SetCounter(counter);

    protected override void Destroyed()
    {
        // The entity lives in the world and not under this node, so it must be marked for
        // destruction separately.
        if (entity.Exists)
            entity.Tag<Destroy>();
    }
}
