using Vendral.Desktop.Commands;

namespace Vendral.Desktop.Tests;

public sealed class ContentTests
{
    [Fact]
    public void All_shipped_content_is_whole() => Assert.Equal("", string.Join('\n', CheckContent.Faults()));
}
