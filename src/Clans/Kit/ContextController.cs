/*
 * Opens a menu where the player clicked and runs the action of the item he picks. ShowContextMenu
 * hands the menu to MenuController, which fills an optional profile header and one row for each
 * icon item. Every row keeps a block that leads its click back to OnItemSelected. The rows outlive
 * a menu and are filled anew for the next one.
 */
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Kit;

/// <summary>Shows one <see cref="Menu"/> at a time, where the player clicked.</summary>
public sealed class ContextController : Popover
{
    public const string Template = "ui/clans/kit/ContextMenu";

    readonly MenuController menuController = null!;

    /// <summary>
    /// Read from the config at first use and kept from then on.
    /// </summary>
    public MenuBuilderPreferences Preferences =>
        field ??= new DataSet("config").Get<MenuBuilderPreferences>("clan_menu").Needed();

    /// <summary>Not while another one is open.</summary>
    public void ShowContextMenu(Menu? menu, Vector2 screenPosition)
    {
        if (menu == null || IsOpen)
            return;
        // Filled before it opens, so that the rows of the former menu are not seen.
        menuController.UpdateViews(menu, OnItemSelected);
        OpenAt(screenPosition);
    }

    void OnItemSelected(MenuItem item)
    {
        // Closes before the action runs, because an action that shows another menu would be
        // ignored while this one is open.
        Close();
        item.OnSelect.SafeInvoke();
    }
}

/// <summary>The plate of a menu. Its rows serve one menu after another.</summary>
public sealed class MenuController : Component
{
    const string RowTemplate = "ui/clans/kit/MenuItem";

    readonly Node itemsRoot = null!;
    readonly ProfileMenuItemController profileItem = null!;
    readonly List<IconTextMenuItemController> iconTextControllers = [];

    public void UpdateViews(Menu menu, Block<MenuItem> onSelected)
    {
        // Only the last profile item becomes the header; others are not shown.
        var header = menu.Items.OfType<ProfileMenuItem>().LastOrDefault();
        profileItem.Node.Active = header != null;
        if (header != null)
            profileItem.Show(header, onSelected);
        var count = 0;
        foreach (var item in menu.Items.OfType<IconTextMenuItem>())
        {
            if (count == iconTextControllers.Count)
                iconTextControllers.Add(Templates.Build<IconTextMenuItemController>(RowTemplate, itemsRoot));
            iconTextControllers[count++].Show(item, onSelected);
        }
        // Here count is the number of rows in use. With five rows kept and a menu of three, the
        // rows at 3 and 4 are destroyed and then dropped from the list; the other way round the
        // slice would be empty and their nodes would stay.
        iconTextControllers[count..].ForEach(surplus => surplus.Node.Destroy());
        iconTextControllers.RemoveRange(count, iconTextControllers.Count - count);
    }
}

public abstract class MenuItemController<T> : Component
    where T : MenuItem
{
    Block? select;

    public void Show(T item, Block<MenuItem> onSelected)
    {
        // Replaces the former block, so a row used again answers only for its present item. The
        // button is wired once, in Created, and reads this field at the click.
        select = () => onSelected(item);
        Refresh(item);
    }

    protected abstract void Refresh(T item);

    protected override void Created() => Node.Need<Button>().Clicked += () => select.SafeInvoke();
}

public sealed class IconTextMenuItemController : MenuItemController<IconTextMenuItem>
{
    readonly AddressableSpriteView iconImage = null!;
    readonly Label text = null!;
    readonly Modificator localizationModificator = Modificator.ToUpper;

    /// <summary>The row takes the name of its text, by which walks find it.</summary>
    protected override void Refresh(IconTextMenuItem item)
    {
        Node.Name = item.Text;
        iconImage.SetSprite(item.Icon);
        text.Localize(item.Text, localizationModificator);
        (iconImage.Colour, text.Colour) = (item.IconColor, item.TextColor);
    }
}

public sealed class ProfileMenuItemController : MenuItemController<ProfileMenuItem>
{
    readonly PersonBlock person = null!;

    protected override void Refresh(ProfileMenuItem item) => person.Show(item.PlayerId);
}
