using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Store;

namespace Vendral.GameCore.Tests;

public sealed class PriceTextTests
{
    [Theory]
    [InlineData("en-US", "$4.99", 2, "$10.00")]
    [InlineData("en-US", "4.99 tin", 2, "9.98 tin")]
    [InlineData("pt-BR", "R$ 4,99", 2, "R$ 9,98")]
    [InlineData("ru-RU", "1 234,00 ₽", 1, "1234,00 ₽")]
    [InlineData("de-DE", "1.234,56 €", 1, "1235,00 €")]
    [InlineData("ja-JP", "¥1,200", 2, "¥2,400")]
    [InlineData("en-US", "IDR 15.000", 2, "IDR 30.000")]
    [InlineData("en-US", "free", 2, "free")]
    public void An_old_price_has_the_shape_of_the_stores(string culture, string price, float sale, string old) =>
        Assert.Equal(
            old,
            new PurchaseTRZAItem { DefaultPrice = price }.ReplaceLocalizedPriceWithMultiplier(sale, culture)
        );

    [Fact]
    public void Stage_money_is_struck_out_as_it_is_written_in_every_country()
    {
        var item = new PurchaseTRZAItem();
        item.Update(new(BoxOffice.Currency, "1.99 олова", ""), null);
        Assert.Equal("3.98 олова", item.ReplaceLocalizedPriceWithMultiplier(2, "ru-RU"));
        item.Update(new(BoxOffice.Currency, "1,99 олова", ""), null);
        Assert.Equal("3,98 олова", item.ReplaceLocalizedPriceWithMultiplier(2, "en-US"));
    }

    [Fact]
    public void A_price_is_divided_among_its_periods() =>
        Assert.Equal("$1", new PurchaseTRZAItem { DefaultPrice = "$12.00" }.ReplaceWithPeriodicPrice(12, 12));
}
