/*
 * Checks how scalers and selectors turn the size of the screen into a factor and a set of
 * pictures, and how elements react to the insets of the safe area. The tests build nodes on a
 * Stage, run it where a component needs frames, and compare factors or rectangles with fixed
 * numbers. Measured and Filling build the canvas and the stretched nodes for the safe area tests,
 * and the insets must be set before that canvas exists. xUnit creates the class anew for a case,
 * so no two cases share a Stage.
 */
using Vendral.GameCore.UI.Scaling;
using Vendral.Toolkit.Scaling;

namespace Vendral.GameCore.Tests;

/// <summary>On a virtual screen of 1560 by 780 pixels.</summary>
public sealed class ScalingTests : IDisposable
{
    /// <summary>
    /// The expected numbers below count with 1560 by 780, not with the 1600 by 800 given here; both
    /// are two to one.
    /// </summary>
    readonly Stage stage = new(size: new(1600, 800));

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The factor is the height over the reference, rounded down: 780 / 230 = 3.39 gives 3 and 780
    /// / 120 = 6.5 gives 6. A reference of 780 comes to 1 by that count, yet the factor is 2. A
    /// factor of 6 takes the pictures of x5.
    /// </summary>
    [Theory]
    [InlineData(780, 2, Scale.x2)]
    [InlineData(230, 3, Scale.x3)]
    [InlineData(120, 6, Scale.x5)]
    public void A_canvas_has_a_whole_factor_and_the_nearest_set_of_pictures(float reference, float factor, Scale set)
    {
        new Node().Add(new DpiCanvasScaler { Key = "game", ReferenceResolution = new(reference) });
        // The node is not kept, so the scaler is found again by its Key.
        var scaler = UICache.TakeSelector("game")!;
        Assert.Equal((factor, set), (scaler.CurrentScale, scaler.GraphicScale));
    }

    /// <summary>
    /// The rows fit the width over the reference. 1560 / 780 = 2 passes both rules and takes the
    /// first, 1560 / 520 = 3 fails Less but passes LessOrEqual, and 1560 / 390 = 4 passes neither,
    /// which leaves the choice to ReserveSelector.
    /// </summary>
    [Theory]
    [InlineData(780, Scale.x3)]
    [InlineData(520, Scale.x4)]
    [InlineData(390, Scale.x5)]
    public void The_first_rule_that_fits_chooses_the_pictures(float reference, Scale expected)
    {
        var selector = new DpiBasedScaleSelector
        {
            ReferenceResolution = new(reference),
            Rules = [Row(3, Rule.Less, Scale.x3), Row(3, Rule.LessOrEqual, Scale.x4)],
            ReserveSelector = new ConstantScaleSelector { Scale = Scale.x5 },
        };
        Assert.Equal(expected, selector.CurrentScale);

        static ScalingRule Row(float value, Rule rule, Scale scale) =>
            new()
            {
                DpiValue = value,
                Rule = rule,
                Scale = scale,
            };
    }

    [Fact]
    public void Other_canvases_have_the_exact_factor_or_that_of_a_rule()
    {
        // 780 / 250 = 3.12 stays unrounded, unlike the factor of DpiCanvasScaler.
        new Node().Add(new SafeAreaCanvasScaler { Key = "area", ReferenceResolution = new(250) });
        new Node().Add(new DpiPrefsScaler { Key = "rule", SelectorPrefs = ByMemory(Device.MemoryMb - 1) });
        // Memory that only equals the bound counts as less, so this gives 3, while the bound one
        // lower gives 4.
        new Node().Add(new DpiPrefsScaler { Key = "poor", SelectorPrefs = ByMemory(Device.MemoryMb) });

        Assert.Equal(
            [3.12f, 4, 3],
            new[] { "area", "rule", "poor" }.Select(key => UICache.TakeSelector(key)!.CurrentScale)
        );

        static MemoryBasedSelector ByMemory(int enough) =>
            new()
            {
                MinMemoryMB = enough,
                LessMemorySelector = new ConstantScaleSelector { Scale = Scale.x3 },
                MoreMemorySelector = new ConstantScaleSelector { Scale = Scale.x4 },
            };
    }

    /// <summary>
    /// The ratio of the screen is 780 / 1560 = .5. It lies below .56, which gives a match of 1, and
    /// above .4, which gives 0.
    /// </summary>
    [Theory]
    [InlineData(.56f, 1)]
    [InlineData(.4f, 0)]
    public void A_flat_screen_lets_the_camera_follow_its_height(float switchRatio, float match)
    {
        new Node().Add(new ScalePreferences { SwitchRatio = switchRatio });
        var camera = new Node().Add<OrthographicScaler>();
        camera.Node.Add<ScaleSetup>();
        stage.Run(.1f);
        Assert.Equal(match, camera.MatchWidthOrHeight);
    }

    /// <summary>
    /// The sides give the factors 1560 / 390 = 4 and 780 / 780 = 1. Match 0 takes 4, so half the
    /// width is 1560 / 4 / 2 = 195; match .5 takes 2, their geometric mean. Expand takes the
    /// smaller factor and Shrink the larger, whatever the match says.
    /// </summary>
    [Theory]
    [InlineData(ScreenMatchMode.MatchWidthOrHeight, 0, 195)]
    [InlineData(ScreenMatchMode.MatchWidthOrHeight, .5f, 390)]
    [InlineData(ScreenMatchMode.Expand, 0, 780)]
    [InlineData(ScreenMatchMode.Shrink, 1, 195)]
    public void A_camera_follows_the_size_of_the_screen(ScreenMatchMode mode, float match, float halfWidth)
    {
        var camera = new Node().Add<WorldCamera>();
        camera.Node.Add(
            new OrthographicScaler
            {
                UiScaleMode = ScaleMode.ScaleWithScreenSize,
                ReferenceResolution = new(390, 780),
                ScreenMatchMode = mode,
                MatchWidthOrHeight = match,
            }
        );
        Assert.Equal(halfWidth, camera.HalfWidth, .01f);
    }

    /// <summary>
    /// ScaleFactor doubles 100 to 200 for the constant pixel size and has no effect on the physical
    /// one.
    /// </summary>
    [Theory]
    [InlineData(ScaleMode.ConstantPixelSize, 200)]
    [InlineData(ScaleMode.ConstantPhysicalSize, 100)]
    public void A_camera_begins_in_the_middle_of_the_screen_measured_in_pictures(ScaleMode mode, float screenScale)
    {
        var camera = new Node();
        camera.Add(new OrthographicScaler { UiScaleMode = mode, ScaleFactor = 2 });
        Assert.Equal(780 / screenScale / 2, camera.Place.Y, .001f);
    }

    [Fact]
    public void The_safe_area_has_equal_sides_in_units_of_the_canvas_and_counts_once()
    {
        // Left and right both take the larger inset, 80, so the area spans 80 to 1480. The top
        // ends at 780 - 60 = 720, and the bottom inset is halved to 30 by its factor.
        var canvas = Measured(new(80, 60, 40, 60), bottomFactor: .5f);
        var inside = Filling(canvas).Add<SafeAreaOffset>();
        var ground = Filling(inside.Node)
            .Add(new SafeAreaNegativeOffset { Sides = SafeAreaSide.Left | SafeAreaSide.Top });
        stage.Run(.1f);
        // The offset was applied during the run already; a second update must not add it again.
        inside.UpdateSafeArea();

        Assert.Equal(Rect.Between(new(80, 30), new(1480, 720)), inside.Node.WorldRect);
        // Only the left and top sides are given back, so the right and bottom edges stay with the
        // parent.
        Assert.Equal(Rect.Between(new(0, 30), new(1480, 780)), ground.Node.WorldRect);
    }

    [Fact]
    public void Content_shrinks_above_a_bar_and_its_ground_still_reaches_the_edge()
    {
        var content = Filling(Measured(new(0, 0, 0, 78))).Add<BottomSafeAreaOffsetWithScale>().Node;
        var ground = Filling(content).Add<BottomSafeAreaNegativeOffsetWithScale>().Node;
        stage.Run(.1f);

        // The height in own units stays 390 while the content covers 780 - 78 = 702 pixels, so it
        // is scaled down rather than cut. The width still fills all 1560 pixels.
        Assert.Equal(390, content.Size.Y, .01f);
        Assert.Equal(78, content.WorldRect.Bottom, .01f);
        Assert.Equal(1560, content.WorldRect.Width, .01f);
        Assert.Equal(0, ground.WorldRect.Bottom, .01f);
    }

    /// <summary>
    /// A size of 100 is 200 pixels on this canvas. The position moves by bottom minus top, 60 - 40
    /// = 20, and not sideways, as both sides count as 80. The sizes grow by both insets: 200 + 80 +
    /// 80 = 360 and 200 + 40 + 60 = 300.
    /// </summary>
    [Theory]
    [InlineData(typeof(SafeAreaPos), 0, 20, 200, 200)]
    [InlineData(typeof(SafeAreaNegativePos), 0, -20, 200, 200)]
    [InlineData(typeof(SafeAreaSize), 0, 0, 360, 300)]
    [InlineData(typeof(SafeAreaLayoutElementSize), 0, 0, 360, 300)]
    [InlineData(typeof(BottomSafeAreaNegativePosWithScale), 0, -85.714f, 200, 200)]
    [InlineData(typeof(ParticleEffectScale), 0, 0, 400, 400)]
    public void Each_element_minds_the_safe_area_in_its_way(Type element, float x, float y, float width, float height)
    {
        var node = new Node("", Measured(new(80, 40, 0, 60))) { Size = new(100) };
        node.Add<Emitter>();
        // This element gets its 100 from the minimum of a Sizing, and both helpers are on the node
        // before the element is added.
        if (element == typeof(SafeAreaLayoutElementSize))
        {
            node.Add(new Sizing { Min = new(100) });
            node.Add<FitContent>();
        }
        node.Add((Component)Activator.CreateInstance(element)!);
        stage.Run(.1f);

        var (rect, middle) = (node.WorldRect, new Vector2(780, 390));
        Assert.Equal(width, rect.Width, .01f);
        Assert.Equal(height, rect.Height, .01f);
        Assert.Equal(0, Vector2.Distance(middle + new Vector2(x, y), rect.Centre), .01f);
    }

    static Node Measured(Edges insets, float bottomFactor = 1)
    {
        // The insets are static state and not part of the canvas, so they are written before
        // SafeAreaData is added.
        SafeAreaDataContainer.ScreenInsets = insets;
        var canvas = new Node().Add<Canvas>().Node;
        canvas.Add<DpiCanvasScaler>();
        canvas.Add(new SafeAreaData { BottomSafeAreaFactor = bottomFactor });
        return canvas;
    }

    /// <summary>
    /// Anchors at both corners and no extra size make the node exactly as large as its parent.
    /// </summary>
    static Node Filling(Node parent) =>
        new("", parent)
        {
            AnchorLow = default,
            AnchorHigh = Vector2.One,
            Extra = default,
        };
}
