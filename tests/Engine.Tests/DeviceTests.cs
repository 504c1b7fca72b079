namespace Vendral.Engine.Tests;

public sealed class DeviceTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("https://example.org/a?b=c", true)]
    [InlineData("mailto:help@example.org?subject=Hi", true)]
    [InlineData("http://example.org", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("steam://run/1", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("page", false)]
    public void Only_pages_and_letters_are_opened(string address, bool opens)
    {
        var opened = false;
        game.Part<DeviceState>().Open = _ => opened = true;

        Assert.Equal(opens, Device.Open(new(address, UriKind.RelativeOrAbsolute)));
        Assert.Equal(opens, opened);
    }

    [Fact]
    public void Leaving_is_told_once_however_often_it_is_asked_for()
    {
        var saved = 0;
        Loop.Quitting += () =>
        {
            saved++;
            Device.Quit();
        };

        Device.Restart();
        Device.Quit();

        Assert.Equal(1, saved);
    }
}
