using Vendral.GameCore.Features.Localization;

namespace Vendral.Clans.Kit;

/// <summary>
/// A list from which one value of an enumeration is chosen. The value is the handler's: the marks move only when it
/// reports a change, and the list stays open meanwhile.
/// </summary>
public sealed class UniversalCustomDropdown<T>
    where T : struct, Enum
{
    readonly UniversalCustomDropdownSettings settings;
    readonly BaseCheckHandler checkHandler;
    readonly List<CustomDropdownItem> itemList = [];

    public UniversalCustomDropdown(
        ICustomDropdownCheck check,
        UniversalCustomDropdownSettings settings,
        BaseCheckHandler checkHandler,
        IEnumerable<UniversalCustomDropdownOption<T>> options
    )
    {
        (this.settings, this.checkHandler) = (settings, checkHandler);
        foreach (var option in options)
        {
            if (itemList.Count > 0)
                settings.AddDivider();
            var item = settings.AddItem();
            item.SetData(option.OptionKey, radioButton: true, Convert.ToInt32(option.Index));
            item.OnClicked += id => checkHandler.Status = id;
            itemList.Add(item);
        }
        settings.DropdownButton.Clicked += () =>
        {
            if (!check.CheckDropDownButton())
                return;
            Mark(checkHandler.Status);
            settings.Open();
        };
        checkHandler.OnStatusUpdated += Mark;
    }

    /// <summary>The handler may outlive the screen.</summary>
    public void OnDestroy() => checkHandler.OnStatusUpdated -= Mark;

    void Mark(int status) => itemList.ForEach(item => item.SetButtonActive(item.Id == status));
}

public sealed class UniversalCustomDropdownOption<T>
    where T : struct, Enum
{
    public T Index { get; init; }
    public LocalizeKey OptionKey { get; init; } = new();
}

/// <summary>The button of a drop-down, and the plate that takes its rows.</summary>
public sealed class UniversalCustomDropdownSettings : Component
{
    readonly Button dropdownButton = null!;
    readonly Popover container = null!;
    readonly Node root = null!;
    readonly Image icon = null!;
    readonly Sprite? picture;
    readonly Colour openedStateColor = Colour.White;
    readonly Colour closedStateColor = Colour.White;

    public Button DropdownButton => dropdownButton;

    public CustomDropdownItem AddItem() => Templates.Build<CustomDropdownItem>("ui/clans/kit/DropdownItem", root);

    public void AddDivider() => Templates.Build("ui/clans/kit/Divider", root);

    public void Open()
    {
        icon.Colour = openedStateColor;
        container.Open();
    }

    protected override void Created()
    {
        (icon.Sprite, icon.Colour) = (picture, closedStateColor);
        container.Closed += () => icon.Colour = closedStateColor;
    }
}

/// <summary>A row of a drop-down: one of several, or a box to tick.</summary>
public sealed class CustomDropdownItem : Component
{
    readonly Label optionText = null!;
    readonly Button button = null!;
    readonly Node radioButtonObject = null!;
    readonly Node boxButtonObject = null!;
    readonly Node[] checkObjects = [];

    public event Block<int>? OnClicked;

    public int Id { get; private set; }

    /// <summary>The row takes the name of its text, by which walks find it.</summary>
    public void SetData(string optionKey, bool radioButton, int id)
    {
        (Id, Node.Name) = (id, optionKey);
        optionText.Localize(optionKey);
        (radioButtonObject.Active, boxButtonObject.Active) = (radioButton, !radioButton);
    }

    public void SetButtonActive(bool active) => Array.ForEach(checkObjects, check => check.Active = active);

    protected override void Created() => button.Clicked += () => OnClicked.SafeInvoke(Id);
}

public interface ICustomDropdownCheck
{
    /// <summary>Whether the list may open now.</summary>
    bool CheckDropDownButton();
}

/// <summary>Holds what a drop-down chooses.</summary>
public abstract class BaseCheckHandler
{
    public event Block<int>? OnStatusUpdated;

    /// <summary>Setting it may take time, or fail.</summary>
    public abstract int Status { get; set; }

    protected void ReportStatus() => OnStatusUpdated.SafeInvoke(Status);
}
