using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.UI.Battle.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>Keeps a button over each obstacle that can be cleared for iron.</summary>
public sealed class RemoveObstaclesContainer : FieldButtons
{
    /// <summary>The hammer over one that the player has the iron to clear.</summary>
    public UIButton? FindAffordable() =>
        Buttons.FirstOrDefault(button => button is RemoveObstacleController { IsAffordable: true })?.Button;

    protected override Filter Find(World world) =>
        world.Filter([typeof(ObstacleData), typeof(Position), typeof(DestroyPrice)], typeof(DeadTag));

    protected override bool NeedsButton(Entity obstacle) => obstacle.Get<DestroyPrice>().Price > 0;
}

/// <summary>The button over one obstacle. Opened, it names the obstacle and offers to clear it.</summary>
public sealed class RemoveObstacleController : FieldButton
{
    const float HopTime = .2f;

    /// <summary>From the obstacle to the grass before its lane.</summary>
    const float Below = 32;

    /// <summary>Virtual pixels round the pointer within which it stays for the click that is to come.</summary>
    const float Reach = 40;

    readonly Label title = null!;

    /// <summary>What it does to those who walk into it.</summary>
    readonly Label effect = null!;
    readonly UpgradePropertyButton destroyButton = null!;
    readonly LazyInject<BattleCurrencyManager> battleCurrencyManager = new();
    readonly LazyInject<CrowdController> crowd = new();
    readonly LazyInject<LocationsController> locations = new();
    Price price = null!;

    /// <summary>Where it may hang, the usual place first.</summary>
    Vector2[] spots = [];

    /// <summary>From the hammer to what it opens.</summary>
    Vector2 panel;

    public bool IsAffordable => battleCurrencyManager.Value.CanBuy(price);

    public override void Init(Entity entity)
    {
        base.Init(entity);
        var (usual, lane) = (Button.Node.Place, entity.Get<ObstacleData>().ObstacleInfo.AssignedLine);
        panel = container.Place - usual;
        spots = [usual, usual with { X = -usual.X }, usual with { X = 2 * usual.X }, usual with { X = -2 * usual.X }];
        // before the last lane there is the player's hand
        if (lane < locations.Value.Lines.Count - 1)
            spots = [.. spots, new(usual.X, -Below), new(-usual.X, -Below)];
        price = new(CurrencyType.Battle, entity.Get<DestroyPrice>().Price);
        var name = $"OBSTACLE_{entity.Get<ObstacleData>().ObstacleInfo.Type}".ToUpperInvariant();
        title.Localize(name);
        effect.Localize($"{name}_DESC");
        destroyButton.SetPrice(price);
        Own(destroyButton.OnClick.Subscribe(_ => Destroy()));
        Own(battleCurrencyManager.Value.OnCurrencyUpdated.Subscribe(_ => UpdateData()));
        UpdateData();
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (!Selected)
            StepAside();
    }

    /// <summary>Whoever fights at the obstacle is to be seen, and the star over his head to be tapped.</summary>
    void StepAside()
    {
        var button = Button.Node;
        var isReachedFor = Vector2.Distance(Input.Pointer, button.WorldRect.Centre) < Reach;
        if (isReachedFor || IsFree(button.Place) || FindRoom() is var spot && spot == button.Place)
            return;
        (button.Place, container.Place, button.Scale) = (spot, spot + panel, default);
        button.Grow(1, HopTime).Ease(Ease.OutBack);
    }

    /// <summary>Where all is taken, it hides the fewest at the last of them.</summary>
    Vector2 FindRoom()
    {
        foreach (var spot in spots)
            if (IsFree(spot))
                return spot;
        return spots[^1];
    }

    bool IsFree(Vector2 place) =>
        !crowd.Value.IsAnybodyIn(Rect.Around(Point + place / PerWorldUnit, Button.Node.Size / PerWorldUnit));

    void UpdateData() => destroyButton.SetActive(IsAffordable);

    void Destroy()
    {
        // it goes only with the next pass of the battle, and is not paid twice until then
        if (!Entity.Exists || Entity.Has<Destroy>())
            return;
        if (!battleCurrencyManager.Value.Buy(price, "destroy_obstacle"))
        {
            Feedback.Refuse(destroyButton.Node);
            return;
        }
        Entity.Tag<Destroy>();
        Feedback.Play(SfxKeys.cleared);
    }
}
