namespace Vendral.GameCore.Features.DropItems;

/// <summary>What flies on the framework's own screens. They share one tag, and the kind finds the counter.</summary>
/// <param name="kind">For a currency the game's name of it, such as "Soft".</param>
public sealed class CoreDropItemData(string kind, Sprite? icon, Vector2 globalPos, int minItemsCount, int maxItemsCount)
    : DropItemData(Tag, icon, globalPos, minItemsCount, maxItemsCount)
{
    public const string Tag = "core";

    public string Kind => kind;
}

/// <summary>The counter of one kind.</summary>
public sealed class CoreDropItemReceiver : DropItemReceiver
{
    public CoreDropItemReceiver() => DropTag = CoreDropItemData.Tag;

    public string Kind { get; set; } = "";

    public override bool TypeEquals(DropItemData itemData) => itemData is CoreDropItemData item && item.Kind == Kind;
}
