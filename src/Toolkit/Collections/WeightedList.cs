namespace Vendral.Toolkit.Collections;

public class WeightedItem
{
    public float Weight { get; private set; } = 1;

    public void Init(float weight) => Weight = weight;
}

/// <summary>Items that are picked by the weight that they have at that moment.</summary>
public sealed class WeightedList<TItem>
    where TItem : WeightedItem
{
    public List<TItem> WeightedItems { get; set; } = [];

    public float WeightSum => WeightedItems.Sum(item => item.Weight);

    public void SetItems(List<TItem> items) => WeightedItems = items;

    /// <summary>Null for an empty list.</summary>
    public TItem? WeightedSelection(Rng? rng = null) =>
        WeightedItems.Count == 0 ? null : WeightedItems.WeightedSelection(WeightSum, item => item.Weight, rng);
}
