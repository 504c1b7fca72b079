/*
 * Collects the entries of a context menu and freezes them into a Menu. A caller adds entries to a
 * Builder, each with the block for its selection, then calls Build; Reset readies the same Builder
 * for the next menu. The usual entries take icon, text and colours from MenuBuilderPreferences and
 * pass through Add to AddCustomMenuItem, which appends, so they stand in the order of the calls.
 * Only the header from AddPlayerMenuItem goes to the front. Blocks are just stored here, never
 * run, and may be null.
 */
namespace Vendral.Clans.Kit;

/// <summary>What can be done with one player or message, for the <see cref="ContextController"/> to show.</summary>
public sealed class Menu(IEnumerable<MenuItem>? items)
{
    /// <summary>
    /// A copy, so that a later addition or Reset on the Builder, which passes its own list, leaves
    /// this menu as it was. Null gives an empty list.
    /// </summary>
    public IReadOnlyList<MenuItem> Items { get; } = [.. items ?? []];

    /// <summary>Serves for one menu after another.</summary>
    public sealed class Builder(MenuBuilderPreferences preferences)
    {
        readonly List<MenuItem> items = [];

        /// <summary>
        /// The header counts too, so this is true even when nothing else was added.
        /// </summary>
        public bool HasItems => items.Count > 0;

        /// <summary>The header, which always comes first, in place of an earlier one.</summary>
        /// <param name="withDefaultItem">Also an entry that says "profile", behind those that are there.</param>
        public Builder AddPlayerMenuItem(string playerId, Block? onSelect, bool withDefaultItem = true)
        {
            // A header is only ever put at index 0 and the rest is appended, so a look at the
            // first entry is enough to find it. From [header A, kick], a call for B gives [header
            // B, kick, profile].
            if (items is [ProfileMenuItem, ..])
                items.RemoveAt(0);
            items.Insert(0, new ProfileMenuItem(playerId, onSelect));
            return withDefaultItem ? AddProfileItem(onSelect) : this;
        }

        public Builder AddProfileItem(Block? onSelect) => Add(preferences.ProfileMenuItem, onSelect);

        public Builder AddAnswerItem(Block? onSelect) => Add(preferences.AnswerMenuItem, onSelect);

        public Builder AddPromoteItem(Block? onSelect) => Add(preferences.PromoteMenuItem, onSelect);

        public Builder AddDemoteItem(Block? onSelect) => Add(preferences.DemoteMenuItem, onSelect);

        public Builder AddKickItem(Block? onSelect) => Add(preferences.KickMenuItem, onSelect);

        public Builder AddClanItem(Block? onSelect) => Add(preferences.ClanMenuItem, onSelect);

        public Builder AddAttackItem(Block? onSelect) => Add(preferences.AttackMenuItem, onSelect);

        public Builder AddPinMessageItem(Block? onSelect) => Add(preferences.PinMessageMenuItem, onSelect);

        public Builder AddUnpinMessageItem(Block? onSelect) => Add(preferences.UnpinMessageMenuItem, onSelect);

        public Builder AddExpandPinnedMessageItem(Block? onSelect) =>
            Add(preferences.ExpandPinnedMessageMenuItem, onSelect);

        /// <summary>Those of the three that the rights allow.</summary>
        public Builder AddMemberItems(MemberRights rights, Block promote, Block demote, Block kick)
        {
            // Tested one after another, so the order is promote, demote, kick. An administrator's
            // rights over a plain member give promote and kick; default rights add nothing.
            if (rights.CanPromote)
                AddPromoteItem(promote);
            if (rights.CanDemote)
                AddDemoteItem(demote);
            return rights.CanKick ? AddKickItem(kick) : this;
        }

        public Builder AddCustomMenuItem(
            AddressableSprite icon,
            string text,
            Colour iconColor,
            Colour textColor,
            Block? onSelect
        )
        {
            items.Add(new IconTextMenuItem(icon, text, iconColor, textColor, onSelect));
            return this;
        }

        public Builder Reset()
        {
            items.Clear();
            return this;
        }

        public Menu Build() => new(items);

        Builder Add(MenuItemPreferences look, Block? onSelect) =>
            AddCustomMenuItem(look.Icon, look.Text, look.IconColor, look.TextColor, onSelect);
    }
}

/// <summary>
/// The builder recognises the header by its record type, not by a flag.
/// </summary>
public abstract record MenuItem(Block? OnSelect);

/// <param name="Text">A key.</param>
public sealed record IconTextMenuItem(
    AddressableSprite Icon,
    string Text,
    Colour IconColor,
    Colour TextColor,
    Block? OnSelect
) : MenuItem(OnSelect);

/// <summary>The header: whom the menu is about.</summary>
public sealed record ProfileMenuItem(string PlayerId, Block? OnSelect) : MenuItem(OnSelect);

public sealed class MenuItemPreferences
{
    public AddressableSprite Icon { get; init; } = new("");
    public LocalizeKey Text { get; init; } = new();
    public Colour IconColor { get; init; } = Colour.White;
    public Colour TextColor { get; init; } = Colour.White;
}

/// <summary>How the usual entries look.</summary>
[Kind]
public sealed class MenuBuilderPreferences
{
    /// <summary>
    /// Starts with a default look, as do the others below, so that Add has one to read where none
    /// was set.
    /// </summary>
    public MenuItemPreferences ProfileMenuItem { get; init; } = new();
    public MenuItemPreferences AnswerMenuItem { get; init; } = new();
    public MenuItemPreferences PromoteMenuItem { get; init; } = new();
    public MenuItemPreferences DemoteMenuItem { get; init; } = new();
    public MenuItemPreferences KickMenuItem { get; init; } = new();
    public MenuItemPreferences ClanMenuItem { get; init; } = new();
    public MenuItemPreferences PinMessageMenuItem { get; init; } = new();
    public MenuItemPreferences UnpinMessageMenuItem { get; init; } = new();
    public MenuItemPreferences ExpandPinnedMessageMenuItem { get; init; } = new();
    public MenuItemPreferences AttackMenuItem { get; init; } = new();
}
