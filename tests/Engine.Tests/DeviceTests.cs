/*
 * Checks what the game asks of the device: opening an address, leaving, and filling the screen.
 * The tests take the place of the system by setting members of DeviceState, so nothing outside the
 * game has to answer.
 */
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
        // Replaced so that nothing is really opened. The answer of Device.Open and the call itself
        // must agree.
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
            // Quits again from inside the handler, which would go round without end if leaving
            // were told a second time.
            Device.Quit();
        };

        Device.Restart();
        Device.Quit();

        Assert.Equal(1, saved);
    }

    [Fact]
    public void The_next_game_fills_the_screen_if_the_last_one_did_whoever_changed_it()
    {
        var window = game.Part<DeviceState>();
        // before the player's files may be touched
        Device.FullScreen = true;
        // Setting the property alone has stored nothing yet. From KeepFullScreen on, changes are
        // stored as they come.
        Assert.False(Prefs.Get("full_screen", false));
        Device.KeepFullScreen();

        window.TellFullScreen(false);
        // The window itself made the change here. The fallback is true, so false can come from a
        // stored value alone.
        Assert.Equal((false, false), (Device.FullScreen, Prefs.Get("full_screen", true)));
        Device.FullScreen = true;

        // Stands for the window of the next game, which opens small until KeepFullScreen brings
        // back what was stored.
        window.IsFullScreen = false;
        Device.KeepFullScreen();
        Assert.True(Device.FullScreen);
    }
}
