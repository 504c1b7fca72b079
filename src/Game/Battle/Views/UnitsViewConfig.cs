using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>How units look, and what holds for every look that does not say otherwise.</summary>
public sealed class UnitsViewConfig : BaseConfig
{
    public SkinData DefaultSkinNames { get; init; } = new();
    public IReadOnlyDictionary<AnimationType, string> DefaultAnimationNames { get; init; } =
        new Dictionary<AnimationType, string>();
    public IReadOnlyList<SkeletonViewData> SkeletonsData { get; init; } = [];

    public SkeletonViewData? GetSkeleton(string id) => SkeletonsData.FirstOrDefault(s => s.Id == id);
}

/// <summary>The colours that a figure wears for either side, by the names that its look has for them.</summary>
public sealed class SkinData
{
    public string PlayerSkin { get; init; } = "";
    public string EnemySkin { get; init; } = "";
}

/// <summary>One look. Unless it says otherwise, its figure is the one that has its id.</summary>
[Kind("SkeletonView")]
public sealed class SkeletonViewData : ScriptableEntity
{
    readonly float scaleIcon = 1;

    /// <summary>The key of the figure.</summary>
    public string? Asset { get; init; }
    public string Figure => Asset ?? Look.Folder + Id;

    /// <summary>The template of its view, where the usual one does not serve.</summary>
    public string? TemplateOverride { get; init; }
    public SkinData? SkinsOverrides { get; init; }
    public IReadOnlyDictionary<AnimationType, string> AnimationsOverrides { get; init; } =
        new Dictionary<AnimationType, string>();

    public SkeletonPointsType InitPointType { get; init; } = SkeletonPointsType.SkeletonPoints;

    /// <summary>The bone or point on which somebody else can stand.</summary>
    public string EquipBone { get; init; } = "";
    public float ScaleOnInfoDescription { get; init; } = 1;
    public float ScaleOnCardsInBattle { get; init; } = 1;
    public float ScaleIcon => scaleIcon > 0 ? scaleIcon : 1;
}
