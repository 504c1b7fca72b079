/*
 * Checks the order in which FeatureStorageBuilder lines up features, and what it refuses. Build
 * passes config blocks to the builder, and the tests read the types of the resulting features or
 * the message of the exception. ForeignBlock makes a feature of whichever type a test gives it.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

public sealed class FeatureStorageBuilderTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "Screens Clans ")]
    public void Blocks_make_their_features_in_one_order_whatever_their_own(bool enabled, string switched)
    {
        // The Clans block is passed before the Screens one, yet Screens comes first in the result;
        // disabled blocks leave no feature.
        var features = Build(new ForeignBlock { Enabled = enabled }, new ScreensFeatureConfig { Enabled = enabled });

        Assert.Equal(
            $"Localization Alerts Notifications BackPress Sessions CoreDefaults GDPR Rate AppTracking {switched}Save Vibration Settings",
            string.Join(' ', features.AllFeatures.Select(f => f.FeatureDependencyType))
        );
    }

    /// <summary>
    /// The builder makes a Save feature even without blocks, so a second one clashes; Leagues is a
    /// type its order does not contain.
    /// </summary>
    [Theory]
    [InlineData(FeatureDependencyType.Save, "Several features are Save")]
    [InlineData(FeatureDependencyType.Leagues, "has no place")]
    public void A_feature_needs_a_place_of_its_own(FeatureDependencyType type, string complaint)
    {
        var block = new ForeignBlock { Enabled = true, Type = type };
        Assert.Contains(complaint, Assert.Throws<InvalidOperationException>(() => Build(block)).Message);
    }

    static FeatureStorage Build(params FeatureConfig[] blocks) =>
        new FeatureStorageBuilder(new(new(), blocks), new AppEvents()).Build();

    sealed class ForeignBlock : FeatureConfig
    {
        public FeatureDependencyType Type { get; init; } = FeatureDependencyType.Clans;

        public override Feature CreateFeature(IAppEvents appEvents) => new ForeignFeature(Type);
    }

    sealed class ForeignFeature(FeatureDependencyType type) : Feature(type);
}
