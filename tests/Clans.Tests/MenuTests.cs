/*
 * Checks which actions a member's menu offers for a pair of roles, and that it has a single
 * header. The actions only note their names, so running through the finished menu shows what was
 * offered and in which order.
 */
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using static Vendral.Clans.Wire.ClanRole;

namespace Vendral.Clans.Tests;

public sealed class MenuTests
{
    [Theory]
    [InlineData(Administrator, Moderator, "demote kick")]
    [InlineData(Administrator, Member, "promote kick")]
    [InlineData(Administrator, None, "")]
    [InlineData(Moderator, Administrator, "")]
    [InlineData(Moderator, Moderator, "")]
    [InlineData(Moderator, Member, "kick")]
    [InlineData(Member, Member, "")]
    public void A_menu_offers_what_the_roles_allow_under_one_header(ClanRole own, ClanRole other, string offered)
    {
        var done = new List<string>();
        var menu = new Menu.Builder(new())
            .AddMemberItems(
                MemberRights.Of(own, other),
                () => done.Add("promote"),
                () => done.Add("demote"),
                () => done.Add("kick")
            )
            .AddPlayerMenuItem("1", null, withDefaultItem: false)
            .AddPlayerMenuItem("2", null, withDefaultItem: false)
            .Build();

        // The header may have no action, hence the null check.
        foreach (var item in menu.Items)
            item.OnSelect?.Invoke();
        Assert.Equal(offered, string.Join(' ', done));
        // The second header has replaced the first, and stands on top although it was added after
        // the member items.
        Assert.Equal(new ProfileMenuItem("2", null), menu.Items[0]);
        // One item per noted action and the header: a leftover first header or an item without an
        // action would make it more.
        Assert.Equal(done.Count + 1, menu.Items.Count);
    }
}
