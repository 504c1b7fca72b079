using Vendral.Desktop.Commands;
using Vendral.Desktop.Tours;
using Vendral.Game.Tests;

namespace Vendral.Desktop.Tests;

public sealed class ContentTests
{
    [Theory]
    [InlineData(null)]
    [InlineData(Profiles.Everything)]
    public void All_content_is_whole(string? profile) =>
        Assert.Equal("", string.Join('\n', CheckContent.Faults(profile)));

    [Fact]
    public void A_kind_of_gift_without_a_card_leaves_the_shop_open()
    {
        using var content = new SpoiltContent("config/ui.json", "ui/shop/GiftFree", "ui/shop/GiftFre");
        using var visit = new Visit(content: content.Folder);
        visit.OpenHub();
        ShopTour.Enter(visit);

        Assert.NotNull(visit.Stage.Find("adsGift"));
        Assert.Contains("gifts of the kind Free", Assert.Single(visit.Errors));
    }
}
