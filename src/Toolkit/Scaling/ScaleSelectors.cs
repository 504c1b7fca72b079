using Vendral.GameCore.UI.Scaling;

namespace Vendral.Toolkit.Scaling;

/// <summary>A rule that chooses the set of pictures. It keeps its answer until it is told to decide anew.</summary>
[Kind]
public abstract class ScaleSelector
{
    Scale remembered;

    public Scale CurrentScale => remembered == Scale.Undefined ? remembered = Decide() : remembered;

    public void DetectScale() => remembered = Decide();

    protected abstract Scale Decide();
}

public sealed class ConstantScaleSelector : ScaleSelector
{
    public Scale Scale { get; init; } = Scale.x2;

    protected override Scale Decide() => Scale;
}

/// <summary>The first rule counts that fits how many times the screen is larger than the reference.</summary>
public sealed class DpiBasedScaleSelector : ScaleSelector
{
    public Vector2 ReferenceResolution { get; init; } = CanvasScaler.Reference;
    public List<ScalingRule> Rules { get; init; } = [];

    /// <summary>Decides where no rule fits.</summary>
    public ScaleSelector ReserveSelector { get; init; } = new ConstantScaleSelector();

    protected override Scale Decide()
    {
        var ratios = Screen.Size / ReferenceResolution;
        return Rules.Find(r => r.Matches(Math.Max(ratios.X, ratios.Y)))?.Scale ?? ReserveSelector.CurrentScale;
    }
}

public sealed class ScalingRule
{
    public float DpiValue { get; init; }
    public Rule Rule { get; init; }
    public Scale Scale { get; init; }

    public bool Matches(float ratio) =>
        Rule.HasFlag(
            ratio < DpiValue ? Rule.Less
            : ratio > DpiValue ? Rule.Great
            : Rule.Equal
        );
}

[Flags]
public enum Rule
{
    Less = 1,
    Great = 2,
    Equal = 4,
    LessOrEqual = Less | Equal,
    GreatOrEqual = Great | Equal,
}

public sealed class MemoryBasedSelector : ScaleSelector
{
    /// <summary>Exactly so much counts as little.</summary>
    public int MinMemoryMB { get; init; } = 512;
    public ScaleSelector LessMemorySelector { get; init; } = new ConstantScaleSelector();
    public ScaleSelector MoreMemorySelector { get; init; } = new ConstantScaleSelector();

    protected override Scale Decide() =>
        (Device.MemoryMb > MinMemoryMB ? MoreMemorySelector : LessMemorySelector).CurrentScale;
}

/// <summary>The exact factor, for measuring the safe area.</summary>
public sealed class SafeAreaCanvasScaler : CanvasScaler
{
    public float MinScale { get; init; } = 2;

    public override float CurrentScale => Math.Max(MinScale, Ratio);
}

/// <summary>Leaves the choice to a rule.</summary>
public sealed class DpiPrefsScaler : CanvasScaler
{
    public ScaleSelector SelectorPrefs { get; init; } = new ConstantScaleSelector();

    public override Scale GraphicScale => SelectorPrefs.CurrentScale;
    public override float CurrentScale => Math.Max(2, (int)GraphicScale);
}
