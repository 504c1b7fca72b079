namespace Vendral.Game.Meta.Bonuses;

/// <summary>A screen's list of bonuses, as the system that drives it sees it.</summary>
public interface IGBonusCanvas
{
    bool HasItem(Entity entity);

    void CreateItem(IBonusValuesViewModel viewModel, Entity entity);

    /// <summary>Nothing happens for a bonus without a card.</summary>
    void ReleaseItem(Entity entity);

    void MainUpdate();
}

/// <summary>Gives each list a card for each bonus that is offered or open.</summary>
sealed class BonusUpdateCanvasSystem : ISystem
{
    [With(typeof(GBonusContainer), typeof(BonusViewValuesModel))]
    readonly Filter bonusFilter = null!;

    [With(typeof(CanvasGBonusReference)), Without(typeof(Destroy))]
    readonly Filter canvasFilter = null!;

    public void Run()
    {
        foreach (var entity in canvasFilter)
        {
            var canvas = entity.Get<CanvasGBonusReference>().GBonusCanvas;
            foreach (var bonus in bonusFilter)
                if (!IsListed(bonus))
                    canvas.ReleaseItem(bonus);
                else if (!canvas.HasItem(bonus))
                    canvas.CreateItem(bonus.Get<BonusViewValuesModel>().ViewModel, bonus);
            canvas.MainUpdate();
        }
    }

    public static bool IsListed(Entity bonus) =>
        bonus.Has<BonusViewValuesModel>()
        && !bonus.Has<Destroy>()
        && (bonus.Has<GBonusOpenTag>() || bonus.Has<GBonusPrepareConditionTag>());
}
