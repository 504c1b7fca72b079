using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>Keeps a button over each obstacle that can be cleared for iron. One is open at a time.</summary>
public sealed class RemoveObstaclesContainer : Component
{
    readonly RemoveObstacleController upgradePropertyPrefab = null!;
    readonly Dictionary<Entity, RemoveObstacleController> spawnedButtons = [];
    Filter? obstaclesFilter;

    /// <param name="taps">On the battlefield; each closes the open button.</param>
    public void Init(World world, Observable<Vector2> taps, CompositeDisposable disp)
    {
        obstaclesFilter = world.Filter([typeof(ObstacleData), typeof(Position), typeof(DestroyPrice)], typeof(DeadTag));
        taps.Subscribe(_ => OnSelectedChanged(null)).AddTo(disp);
    }

    /// <summary>Closes all others.</summary>
    public void OnSelectedChanged(RemoveObstacleController? controller)
    {
        foreach (var button in spawnedButtons.Values)
            button.SetSelected(button == controller);
    }

    protected override void Update()
    {
        if (obstaclesFilter == null)
            return;
        foreach (var obstacle in obstaclesFilter)
            if (obstacle.Get<DestroyPrice>().Price > 0 && !spawnedButtons.ContainsKey(obstacle))
                spawnedButtons[obstacle] = Spawn(obstacle);
        foreach (var (obstacle, button) in spawnedButtons)
            if (!obstacle.Exists || obstacle.IsDead())
            {
                button.Node.Destroy();
                spawnedButtons.Remove(obstacle);
            }
    }

    RemoveObstacleController Spawn(Entity obstacle)
    {
        var button = upgradePropertyPrefab.Node.Copy(Node).Need<RemoveObstacleController>();
        button.Init(obstacle);
        button.Own(button.OnClick.Subscribe(_ => OnSelectedChanged(button.Selected ? null : button)));
        return button;
    }
}

/// <summary>The button over one obstacle. Opened, it names the obstacle and offers to clear it.</summary>
public sealed class RemoveObstacleController : FieldMark
{
    readonly UIButton button = null!;
    readonly Node container = null!;
    readonly Label title = null!;
    readonly UpgradePropertyButton destroyButton = null!;
    readonly LazyInject<BattleCurrencyManager> battleCurrencyManager = new();
    Entity entity;
    Price price = null!;

    public Observable<Unit> OnClick => button.OnClick;
    public bool Selected => container.Active;

    public void Init(Entity entity)
    {
        this.entity = entity;
        Point = entity.Get<Position>();
        price = new(CurrencyType.Battle, entity.Get<DestroyPrice>().Price);
        title.Localize($"OBSTACLE_{entity.Get<ObstacleData>().ObstacleInfo.Type}".ToUpperInvariant());
        destroyButton.SetPrice(price);
        Own(destroyButton.OnClick.Subscribe(_ => Destroy()));
        Own(battleCurrencyManager.Value.OnCurrencyUpdated.Subscribe(_ => UpdateData()));
        UpdateData();
    }

    public void SetSelected(bool value)
    {
        container.Active = value;
        if (value)
            Node.Index = int.MaxValue;
    }

    void UpdateData() => destroyButton.SetActive(battleCurrencyManager.Value.CanBuy(price));

    void Destroy()
    {
        // it goes only with the next pass of the battle, and is not paid twice until then
        if (!entity.Exists || entity.Has<Destroy>())
            return;
        if (!battleCurrencyManager.Value.Buy(price, "destroy_obstacle"))
        {
            Feedback.Refuse(destroyButton.Node);
            return;
        }
        entity.Get<Destroy>();
        Feedback.Play(SfxKeys.cleared);
    }
}
