using Vendral.Game.Checks;
using Vendral.GameCore.UI;

namespace Vendral.Game.Tests.Battle;

public sealed class UnitCheckTests
{
    /// <summary>What an author of units may get wrong, and what he is told.</summary>
    [Theory]
    [InlineData(
        "blueprints/units/guard.json",
        "{ \"$kind\": \"MovementSpeed\",",
        "{ \"$kind\": \"Health\", \"value\": 71000 }, { \"$kind\": \"MovementSpeed\",",
        "units/guard.json:1: the health of Tin Guard is that of upgrade_heroes_config.json; here it changes nothing"
    )]
    [InlineData(
        "blueprints/units/keg.json",
        "\"aim\": \"spot\",",
        "",
        "keg.json:1: Powder Keg does not say where it acts"
    )]
    [InlineData(
        "balance/upgrade_meta_buildings_config.json",
        "\"finch\"",
        "\"fincch\"",
        "upgrade_meta_buildings_config.json:11: there is no unit \"fincch\""
    )]
    [InlineData(
        "config/tutorial.json",
        "\"heroInfo\"",
        "\"heroInfos\"",
        "tutorial.json:41: there is no page \"heroInfos\""
    )]
    public void A_slip_is_told_with_its_place(string file, string good, string bad, string fault)
    {
        using var content = new SpoiltContent(file, good, bad);
        using var game = new Context(new() { Content = content.Folder });
        Templates.Know(typeof(GameChecks).Assembly);
        ScreenTables.Current.Know(typeof(GameChecks).Assembly);
        GameChecks.Add();

        Assert.Contains(fault, string.Join('\n', Check.Run("units").Concat(Check.Run("data"))));
    }
}
