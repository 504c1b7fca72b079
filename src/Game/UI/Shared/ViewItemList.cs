namespace Vendral.Game.UI.Shared;

/// <summary>Makes, fills, shows and hides the items of a <see cref="ViewItemList{T}"/>.</summary>
public interface IViewItem<T>
{
    /// <summary>How many are to be seen.</summary>
    int TargetCount { get; }

    Task<T> CreateItem();

    /// <summary>The list began to change; items that load may still be on their way.</summary>
    void PostActivation();

    Task InitializeItem(T item, int index, int count);

    bool IsItemActive(T item);

    void EnableItem(T item);

    void DisableItem(T item);
}

/// <summary>A list whose length changes often: it keeps what it does not need and uses it again.</summary>
public class ViewItemList<T> : Component
{
    readonly List<T> createdItems = [];
    IViewItem<T> item = null!;
    Task last = Task.CompletedTask;

    public IReadOnlyList<T> Items => createdItems;
    public IEnumerable<T> ActiveItems => createdItems.Where(item.IsItemActive);

    public void Initialize(IViewItem<T> item) => this.item = item;

    public virtual void Generate()
    {
        last = Activation(last);
        last.Forget();
        item.PostActivation();
    }

    /// <summary>One after another, so that two at once do not both make what is missing.</summary>
    async Task Activation(Task before)
    {
        await Task.WhenAny(before);
        var target = item.TargetCount;
        for (var i = createdItems.Count - 1; i >= target; i--)
            item.DisableItem(createdItems[i]);
        while (createdItems.Count < target)
            createdItems.Add(await item.CreateItem());
        for (var i = 0; i < target; i++)
        {
            await item.InitializeItem(createdItems[i], i, target);
            item.EnableItem(createdItems[i]);
        }
    }
}
