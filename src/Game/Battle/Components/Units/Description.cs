using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>What players read and see of a unit. All is null where there is no unit.</summary>
/// <param name="DescriptionKey">A joke.</param>
/// <param name="PlainKey">What it does.</param>
public record struct Description(
    LocalizeKey? TitleKey,
    LocalizeKey? DescriptionKey,
    LocalizeKey? PlainKey,
    AddressableSprite? PortraitAsset,
    AddressableSprite? Asset
);

public sealed class DescriptionComponent : EcsComponent<Description>
{
    public LocalizeKey TitleKey { get; init; } = new();
    public LocalizeKey DescriptionKey { get; init; } = new();
    public LocalizeKey PlainKey { get; init; } = new();
    public AddressableSprite PortraitAsset { get; init; } = new("");

    /// <summary>The icon.</summary>
    public AddressableSprite Asset { get; init; } = new("");

    /// <summary>The same without an entity, for screens outside the battle. The pictures are handles of its own.</summary>
    public Description Description(OverridesContainer? overrides) =>
        new(
            overrides.GetValue(this, TitleKey),
            overrides.GetValue(this, DescriptionKey),
            overrides.GetValue(this, PlainKey),
            overrides.GetValue(this, PortraitAsset).TransientInstance,
            overrides.GetValue(this, Asset).TransientInstance
        );

    protected override Description GetComponent(Entity entity, OverridesContainer? overrides) => Description(overrides);
}
