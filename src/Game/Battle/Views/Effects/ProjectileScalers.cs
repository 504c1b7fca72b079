using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Makes an effect as large as a property of the battle says when it begins.</summary>
public class ProjectileScaleByPropertyController : Component
{
    readonly LazyInject<IBattleProperties> properties = new();

    public UnitPropertyKey Key { get; set; } = new();
    public float RatioScale { get; set; } = 1;

    protected IUpgradeable? Property => properties.OrNull?.GetProperty(Key);

    /// <summary>As a fraction.</summary>
    protected virtual float Bonus => 0;

    protected override void Enabled() => Apply();

    protected void Apply()
    {
        if (Property is IUpgradeProperty { CurrentLevel: { } level })
            Node.Scale = new(level.Value * (1 + Bonus) * RatioScale);
    }
}

/// <summary>The same with what the laboratory adds, and it follows upgrades while it plays.</summary>
public sealed class ProjectileScalerController : ProjectileScaleByPropertyController
{
    readonly LazyInject<ILabsUpgradeManager> labs = new();
    IDisposable? upgrades;

    protected override float Bonus => labs.OrNull?.GetUnitPropertyUpgradePercent(Key) ?? 0;

    protected override void Enabled()
    {
        upgrades = Property?.OnUpgrade.Subscribe(_ => Apply());
        Apply();
    }

    protected override void Disabled() => upgrades?.Dispose();
}
