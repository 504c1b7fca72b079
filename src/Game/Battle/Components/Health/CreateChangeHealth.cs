using System.Runtime.InteropServices;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

/// <summary>A change of one target's health: below 0 it is damage.</summary>
public record struct ChangeHealthData(Entity Target, float Value)
{
    /// <summary>The look of the floating number; null shows none.</summary>
    public DamageInfoKey? InfoKey { get; set; }
    public bool ShowInfoValue { get; set; }
}

/// <summary>
/// Asks for changes of health, in the name of the entity's <see cref="Invoker"/>. During the frame the systems change
/// the amounts in their places, for armour and the like, and carry them out in the end. One entity has one request: a
/// second one in the same frame takes the place of the first.
/// </summary>
public struct CreateChangeHealth : IReset<CreateChangeHealth>
{
    List<ChangeHealthData>? items;

    public DamageType DamageType { get; private set; }

    /// <summary>The blueprint of the skill that asks; null where there is none.</summary>
    public string? SkillId { get; private set; }

    /// <summary>In their places.</summary>
    public readonly Span<ChangeHealthData> Items => CollectionsMarshal.AsSpan(items);

    public void Init(DamageType damageType, string? skillId)
    {
        items ??= Array.Empty<ChangeHealthData>().ToListPool();
        items.Clear();
        (DamageType, SkillId) = (damageType, skillId);
    }

    public readonly void Add(Entity target, float value, DamageInfoKey? infoKey = null, bool showValue = false) =>
        items!.Add(new(target, value) { InfoKey = infoKey, ShowInfoValue = infoKey is not null && showValue });

    static void IReset<CreateChangeHealth>.Reset(ref CreateChangeHealth request) => request.items.ReleaseListPool();
}
