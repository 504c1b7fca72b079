namespace Vendral.GameCore.UI.Scaling;

/// <summary>What a notch or a bar takes of the screen, and who measures it for which canvas.</summary>
public sealed class SafeAreaDataContainer
{
    readonly Dictionary<string, SafeAreaData> dataByKey = [];
    Edges screenInsets;

    /// <summary>In virtual pixels. A window loses nothing; to try a screen that does, set it before it is built.</summary>
    public static Edges ScreenInsets
    {
        get => Instance.screenInsets;
        set => Instance.screenInsets = value;
    }

    static SafeAreaDataContainer Instance => Context.Current.Part<SafeAreaDataContainer>();

    public static void Register(SafeAreaData data) => Instance.dataByKey[data.Key] = data;

    public static SafeAreaData? TryGetData(string key) =>
        Instance.dataByKey.GetValueOrDefault(key) is { Gone: false } data ? data : null;
}

/// <summary>Measures the safe area in the units of the scaler on its object, with equal sides.</summary>
public sealed class SafeAreaData : Component
{
    public string Key { get; init; } = UICache.Core;

    /// <summary>A bar at the bottom may be overlapped a little.</summary>
    public float BottomSafeAreaFactor { get; init; } = 1;

    public float ScaleFactor => Node.Get<IScaleSelector>()?.CurrentScale ?? 1;

    public Edges Insets
    {
        get
        {
            var (left, top, right, bottom) = SafeAreaDataContainer.ScreenInsets;
            var side = Math.Max(left, right) / ScaleFactor;
            return new(side, top / ScaleFactor, side, bottom / ScaleFactor * BottomSafeAreaFactor);
        }
    }

    protected override void Created() => SafeAreaDataContainer.Register(this);
}
