using Vendral.Game.Battle.Components;

namespace Vendral.Game.Meta.Labs;

/// <summary>A screen's list of labs, as the system that drives it sees it.</summary>
public interface ILabTabController
{
    bool HasItem(Entity entity);

    void CreateItem(ILabValuesViewModel viewModel, Entity entity);

    /// <summary>Nothing happens for a lab without a row.</summary>
    void ReleaseItem(Entity entity);

    void UpdateSortingItems();

    void MainUpdate();

    /// <param name="counter">How many labs could begin a level now.</param>
    void UpdateButtonCounterText(int counter);
}

/// <summary>Gives each list that is shown a row for each open lab.</summary>
sealed class LabUpdateCanvasSystem : ISystem
{
    [With(typeof(LabContainer), typeof(LabViewValuesModel), typeof(LabOpenTag))]
    readonly Filter labFilter = null!;

    [With(typeof(ContainerLabReference), typeof(RenderedTag)), Without(typeof(Destroy))]
    readonly Filter canvasFilter = null!;

    [With(typeof(ContainerLabReference), typeof(ReleaseViewTag)), Without(typeof(RenderedTag), typeof(Destroy))]
    readonly Filter clearRenderFilter = null!;

    public void Run()
    {
        foreach (var canvas in clearRenderFilter)
        foreach (var lab in labFilter)
            canvas.Get<ContainerLabReference>().TabController.ReleaseItem(lab);
        foreach (var canvas in canvasFilter)
            Update(canvas.Get<ContainerLabReference>().TabController);
    }

    void Update(ILabTabController tab)
    {
        var (count, isChanged) = (0, false);
        foreach (var lab in labFilter)
        {
            if (lab.Has<Destroy>())
            {
                tab.ReleaseItem(lab);
                continue;
            }
            var model = lab.Get<LabViewValuesModel>().ViewModel;
            count += model.CanBegin ? 1 : 0;
            if (tab.HasItem(lab))
                continue;
            tab.CreateItem(model, lab);
            isChanged = true;
        }
        if (isChanged)
            tab.UpdateSortingItems();
        tab.MainUpdate();
        tab.UpdateButtonCounterText(count);
    }
}
