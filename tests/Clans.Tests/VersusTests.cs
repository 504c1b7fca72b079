using System.Text.Json.Nodes;
using Vendral.Clans.Versus;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Tests;

public sealed class VersusTests
{
    [Theory]
    [InlineData(new[] { 12, 12, 7, 0, 0 }, new[] { 1, 1, 2, 3, 4 })]
    [InlineData(new[] { 0, 0 }, new[] { 1, 2 })]
    [InlineData(new int[0], new int[0])]
    public void Equal_fighters_share_a_place_but_idle_ones_do_not(int[] stars, int[] places) =>
        Assert.Equal(places, VersusEventLidersController.GetPlaces(stars));

    [Fact]
    public void Only_the_clan_with_the_most_stars_holds_a_point_and_gets_its_bonus()
    {
        var data = new VersusEventData(
            JsonNode.Parse(
                """
                {"points":{"clans_points":{"1":[5,2,0,4],"2":[5,1,0,0],"3":[3,0,0,0]},"clans_total":{"1":7,"2":6,"3":3}},
                 "results":{"point_bonus":[3,6,9,2147483647]},"energy":{"energy":4,"regen":1000,"full_regen_time":-1}}
                """
            )!
        )
        {
            ClanList = [new("1"), new("2"), new("3")],
        };
        Assert.Equal([null, "1", null, "1"], Enumerable.Range(0, 4).Select(point => data.GetHolder(point)?.Id));
        Assert.Equal([7 + 6 + 2147483647L, 6, 3], data.ClanList.Select(data.GetTotal));
        Assert.Equal(new(4, 0, 1010, -1, -1), data.VersusEventEnergyData);
    }
}
