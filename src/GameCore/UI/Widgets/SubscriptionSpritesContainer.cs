/*
 * Looks up a subscription's pair of sprites by its id, in a linear search where the first match
 * wins and an id that no pack has gives null.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Widgets;

/// <summary>The signs that subscribers wear beside their names.</summary>
public sealed class SubscriptionSpritesContainer
{
    public SubscriptionSpritePack[] Sprites { get; init; } = [];

    public SubscriptionSpritePack? this[string? subscriptionId] =>
        Array.Find(Sprites, pack => pack.SubscriptionId == subscriptionId);
}

public sealed class SubscriptionSpritePack
{
    public string SubscriptionId { get; init; } = "";
    public AddressableSprite SimpleSprite { get; init; } = new("");
    public AddressableSprite OutlinedSprite { get; init; } = new("");
}
