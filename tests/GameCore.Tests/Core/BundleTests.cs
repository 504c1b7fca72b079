using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class BundleTests
{
    [Fact]
    public void A_bundle_gives_what_lies_in_its_folder_and_nothing_else()
    {
        using var stage = new Stage();
        using var bundle = new BundleProxy(new() { LocalPath = "art/units" });

        Assert.Contains("guard", bundle.GetAllAssetNames());
        Assert.NotNull(bundle.LoadAsset<Sprite>("guard"));
        Assert.Null(bundle.LoadAsset<Sprite>("nobody"));
        Assert.Null(bundle.LoadAsset<string>("../icons"));
        Assert.Empty(new BundleProxy(new() { LocalPath = "../../outside" }).GetAllAssetNames());
        Assert.Empty(stage.Lines);
    }
}
