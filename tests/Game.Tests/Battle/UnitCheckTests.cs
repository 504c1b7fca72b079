using Vendral.Game.Checks;
using Vendral.GameCore.Shell;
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
        "blueprints/units/thud.json",
        "\"skills\": [",
        "\"skills\": [{ \"inherits\": \"skills/_strike\", \"actionsOnExecute\": [{ \"$kind\": \"Metamorphosis\", \"metomorphosisIdInto\": \"flea\" }] }, ",
        "thud.json:1: there is no unit \"flea\" to turn others into"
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
    [InlineData("config/router.json", "ui/loading/Curtain", "ui/loading/Curtan", "there is no \"ui/loading/Curtan\"")]
    [InlineData("config/features/alerts.json", "button.danger", "button.red", "there is no style \"button.red\"")]
    [InlineData("config/features/rate.json", "#heart", "#hart", "rate.json:6: there is no \"art/icons#hart\"")]
    [InlineData(
        "blueprints/units/guard.json",
        "087d78d063914b02a920b2b58bf18e39",
        "ba064f9b84b74fc292378b160bd65b56",
        "is the id of units/finch, too"
    )]
    [InlineData(
        "config/effects/attacks.json",
        "effects/blade_hit",
        "shots/arrow",
        "attacks.json:3: \"views/shots/arrow\" is no effect"
    )]
    [InlineData("config/battle.json", "[1, 2]", "[]", "battle.json:1: no battle could begin")]
    [InlineData("config/effects/music.json", "\"rush\"", "\"rushed\"", "there is no preset \"rush\"")]
    public void A_slip_is_told_with_its_place(string file, string good, string bad, string fault)
    {
        using var content = new SpoiltContent(file, good, bad);
        using var game = new Context(new() { Content = content.Folder });
        GameCoreContent.Register();
        Templates.Know(typeof(GameChecks).Assembly);
        ScreenTables.Current.Know(typeof(GameChecks).Assembly);
        GameChecks.Add();

        Assert.Contains(fault, string.Join('\n', new[] { "units", "data", "views", "names" }.SelectMany(Check.Run)));
    }
}
