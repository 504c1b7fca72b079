using Vendral.Clans.Members;

namespace Vendral.Clans.Tests;

public sealed class PingTests
{
    const long Cooldown = 3600;

    [Theory]
    [InlineData(2001, 2599L, 1)]
    [InlineData(4600, null, 1)]
    [InlineData(4601, null, 0)]
    public void A_ping_blocks_the_next_for_its_cooldown_and_is_then_forgotten(long now, long? timeLeft, int saved)
    {
        var state = new PingState();
        state.AddPing(new("7", 10));
        state.AddPing(new("7", 1000));

        state.ClearObsoletePings(now, Cooldown);
        var json = state.ToJson();

        Assert.Equal(saved, json["player_pings"]?.AsArray().Count);
        Assert.Equal(timeLeft, PingState.Read(json).GetTimeLeftToNextPing("7", now, Cooldown));
        Assert.Null(state.GetTimeLeftToNextPing("8", now, Cooldown));
    }
}
