namespace Vendral.Game.Tests;

public sealed class ContentTests
{
    [Fact]
    public void All_shipped_content_is_whole()
    {
        using var game = new Context();
        GameChecks.Add();

        Assert.Empty(Check.Run());
    }
}
