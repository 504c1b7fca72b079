using System.Text.Json.Nodes;
using Vendral.Game.Meta.Offers;
using Vendral.Game.UI;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Offers;
using OfferRewardFactory = Vendral.Game.UI.Offers.OfferRewardFactory;
using OfferTriggerType = Vendral.Game.Meta.Offers.OfferTriggerType;
using ShopConfig = Vendral.Game.UI.Shop.ShopConfig;

namespace Vendral.Game.Checks;

/// <summary>
/// Finds offers that would never start, could not be bought, or would give what their poster does not show. Those that
/// the split test adds are among them.
/// </summary>
static class OffersCheck
{
    const string Path = $"params/{OffersFeatureConfig.DefaultFileName}";
    const string SplitTestPath = "params/split_testing.json";

    public static void Sell(GoodsCheck goods)
    {
        var root = Read(goods.Text, _ => { });
        var items = root.Elements("offers").SelectMany(offer => offer.Elements("items")).ToList();
        foreach (var product in root.Elements("iaps"))
        {
            goods.Item(Path, product.Int("id"));
            // who has paid for it would get nothing
            if (!items.Exists(item => item.Text("offer_name") == product.Text("name")))
                goods.Report(
                    Path,
                    $"\"id\":{product.Int("id")},",
                    $"no offer sells {product.Text("name")}: it belongs to what the shop has withdrawn"
                );
        }
        foreach (var reward in items.SelectMany(item => item.Elements("rewards")))
            goods.Reward(Path, reward);
    }

    public static void Run(Action<Fault> report)
    {
        var root = Read(path => Assets.Find(path)?.Text ?? "", report);
        var file = OffersFile.Read(
            root.ToJsonString(),
            new OfferFactory(new()),
            null,
            why => report(new(Path, 0, why))
        );
        var looks = new DataSet("config").Get<UiConfig>()?.ShopConfig.GetInstance(ShopConfig.ItemType.Shop);
        var texts = new StringTableLocalizator();
        var counters = root.Elements("offers").SelectMany(CountersOf).ToList();
        var stage = new Node(active: false);
        var previews = Templates.Build<OfferRewardFactory>("ui/offers/Rewards", stage);
        foreach (var offer in file.Offers.Cast<MixedOffer>())
        {
            var written = root.Elements("offers").First(entry => entry.Text("id") == offer.Id);
            var items = offer.Items.Cast<MixedOfferItem>().ToList();
            Need(file.Offers.Count(other => other.Id == offer.Id) == 1, "shares its id");
            Need(offer.Triggers.Count == written.Elements("triggers").Count(), "has a trigger of an unknown kind");
            // after a restart each would go on with the count of the other
            Need(
                CountersOf(written).All(id => counters.Count(other => other == id) == 1),
                "has a trigger that needs a \"save_id\" of its own"
            );
            Need(!offer.DurationOn || offer.DefaultDuration > 0, "has no duration");
            Need(offer.GetItemByUserType(OfferUserType.Default) != null, "has no item for everybody");
            Need(texts.HasTranslation(offer.Name) && texts.HasTranslation(offer.Description), "lacks a text");
            Need(looks?.GetOfferStyleConfig(offer.StyleId ?? "") != null, "names no known style");
            Need(looks?.GetMiniOfferStyleConfig(offer.MiniStyleId ?? "") != null, "names no known mini style");
            Need(
                offer.Regions.All(r => r.Region is [>= 'A' and <= 'Z', >= 'A' and <= 'Z']),
                "names a region that is not two capitals"
            );
            Need(offer.Fallbacks.All(f => file.Offers.Any(o => o.Id == f.OfferId)), "falls back on no known offer");
            Need(items.All(item => file.ShopItems.Any(sold => sold.Name == item.ShopItemName)), "has no product");
            Need(items.SelectMany(item => item.Rewards).All(previews.CanShow), "has a reward that no poster can show");

            void Need(bool fine, string text)
            {
                if (!fine)
                    report(new(Path, LineOf(offer.Name), $"the offer {offer.Id} {text}"));
            }
        }
        stage.Destroy();
    }

    /// <summary>The ids under which its triggers save what they have counted, also the steps of a chain.</summary>
    static IEnumerable<string> CountersOf(JsonNode offer) =>
        Steps(offer.Elements("triggers"))
            .Where(trigger =>
                trigger.Kind<OfferTriggerType>("type")
                    is OfferTriggerType.ChestOpen
                        or OfferTriggerType.BattleStart
                        or OfferTriggerType.Linear
            )
            .Select(trigger => trigger.Text("save_id"));

    static IEnumerable<JsonNode> Steps(IEnumerable<JsonNode> triggers) =>
        triggers.SelectMany(trigger => Steps(trigger.Elements("inner")).Prepend(trigger));

    /// <summary>A file that is no JSON is reported with the other parameters.</summary>
    static JsonNode Read(Func<string, string> textOf, Action<Fault> report)
    {
        Json.TryParse(textOf(Path), out var root);
        Json.TryParse(textOf(SplitTestPath), out var splitTest);
        if (splitTest.Get("offers_patch") is not { } patch)
            return root;
        var patched = JsonPatcher.ApplyTo(root, patch);
        if (!patched.IsSuccess)
            report(new(SplitTestPath, 0, $"\"offers_patch\" does not fit: {patched.Message}"));
        return patched.Result ?? root;
    }

    static int LineOf(string word) =>
        Array.FindIndex((Assets.Find(Path)?.Text ?? "").Split('\n'), line => line.Contains($"\"{word}\"")) + 1;
}
