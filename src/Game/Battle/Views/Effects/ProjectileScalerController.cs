using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Makes an effect as large as a property of the battle says, and follows its upgrades.</summary>
public sealed class ProjectileScalerController : Component
{
    readonly LazyInject<IBattleProperties> properties = new();
    readonly LazyInject<ILabsUpgradeManager> labs = new();
    IDisposable? upgrades;

    public UnitPropertyKey Key { get; set; } = new();
    public float RatioScale { get; set; } = 1;

    protected override void Enabled()
    {
        if (properties.Value?.GetProperty(Key) is not IUpgradeProperty property)
            return;
        upgrades = ((IUpgradeable)property).OnUpgrade.Subscribe(_ => Apply(property));
        Apply(property);
    }

    protected override void Disabled() => upgrades?.Dispose();

    void Apply(IUpgradeProperty property)
    {
        var bonus = labs.Value?.GetUnitPropertyUpgradePercent(Key) ?? 0;
        if (property.CurrentLevel is { } level)
            Node.Scale = new(level.Value * (1 + bonus) * RatioScale);
    }
}
