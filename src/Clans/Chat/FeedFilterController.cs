using Vendral.Clans.Kit;

namespace Vendral.Clans.Chat;

/// <summary>The menu in which the player chooses what the clan's chat shows.</summary>
public sealed class FeedFilterController : Component
{
    readonly UniversalCustomDropdownSettings customDropdown = null!;
    FilterData[] filters = [];

    public event Block? FilterToggleValueChanged;

    /// <summary>Those that hide something now.</summary>
    public IEnumerable<FilterData> FilteredItems => filters.Where(filter => filter.NeedsToBeFiltered);

    /// <summary>Without any filter there is no menu.</summary>
    public void Inject(IEnumerable<FilterData> filtersData)
    {
        filters = [.. filtersData];
        Node.Active = filters.Length > 0;
        foreach (var filter in filters)
        {
            if (filter != filters[0])
                customDropdown.AddDivider();
            AddGroup(filter);
        }
        customDropdown.DropdownButton.Clicked += customDropdown.Open;
    }

    void AddGroup(FilterData filter)
    {
        var isRadioGroup = filter.Options.Length > 2;
        List<CustomDropdownItem> items = [];
        foreach (var (id, option) in filter.Options.Index().Skip(isRadioGroup ? 0 : 1))
        {
            var item = customDropdown.AddItem();
            item.SetData(option, isRadioGroup, id);
            item.OnClicked += OnItemButtonClicked;
            items.Add(item);
        }
        Mark();

        void Mark() => items.ForEach(item => item.SetButtonActive(item.Id == filter.Status));

        void OnItemButtonClicked(int id)
        {
            if (isRadioGroup && id == filter.Status)
                return;
            filter.Status = id == filter.Status ? 0 : id;
            Mark();
            FilterToggleValueChanged.SafeInvoke();
        }
    }
}
