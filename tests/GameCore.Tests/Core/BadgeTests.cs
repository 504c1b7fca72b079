/*
 * Checks that badges read and write the same short JSON keys, and that level data takes over only
 * the numbers a document really gives.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class BadgeTests
{
    [Fact]
    public void Badges_keep_their_saved_form()
    {
        var json = JsonNode.Parse("""{"tp":1,"lvl":2,"crrntprgrss":3.5}""")!;
        var badge = new PlayerBadge("winner", json);
        Assert.Equal(
            (BadgeType.Achievable, 2, 3.5, true),
            (badge.Type, badge.Level, badge.CurrentProgressValue, badge.Unlocked)
        );
        Assert.Equal(json.ToJsonString(), badge.ToJson().ToJsonString());
        // Type and level are written even when the source lacks them, but a missing progress stays
        // out.
        Assert.Equal("""{"tp":0,"lvl":0}""", new ClanBadge("old", JsonNode.Parse("{}")!).ToJson().ToJsonString());
        Assert.Equal("""{"id":"","level":0}""", new ActiveBadge(null).ToJson().ToJsonString());
        Assert.Equal(new("winner", 2), new ActiveBadge(new ActiveBadge("winner", 2).ToJson()));
    }

    [Fact]
    public void A_document_changes_only_the_numbers_that_it_gives()
    {
        var level = new BadgeLevelData { UpgradeValue = 10, Price = 5 };
        var copy = new BadgeLevelConfiguration(level, price: 7);

        // The copy is made before this call, so its 10 proves that it shares no state with level.
        // A null price counts as not given and leaves 5.
        level.ApplyJson(JsonNode.Parse("""{"upgrade_value":20,"price":null}"""));

        Assert.Equal((20, 5), (level.UpgradeValue, level.Price));
        Assert.Equal((10, 7), (copy.UpgradeValue, copy.Price));
    }
}
