using Vendral.Desktop.Commands;

namespace Vendral.Desktop.Tests;

public sealed class ContentTests
{
    [Theory]
    [InlineData(null)]
    [InlineData(Profiles.Everything)]
    public void All_content_is_whole(string? profile) =>
        Assert.Equal("", string.Join('\n', CheckContent.Faults(profile)));
}
