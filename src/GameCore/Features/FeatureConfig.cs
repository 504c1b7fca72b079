using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>
/// A feature's block of settings, which makes that feature. Each is a file of the content's "config/features" whose
/// "$kind" names the class.
/// </summary>
[Kind]
public abstract class FeatureConfig
{
    public bool Enabled { get; init; }

    public virtual bool IsBuilt => Enabled;

    /// <summary>What the feature reads with <see cref="RemoteParameters.LoadParams"/>, for the check of the content.</summary>
    public virtual IEnumerable<ParamsFile> ParamsFiles => [];

    public abstract Feature CreateFeature(IAppEvents appEvents);
}

/// <summary>The block of a feature that has no switch.</summary>
public abstract class AlwaysOnFeatureConfig : FeatureConfig
{
    public sealed override bool IsBuilt => true;
}
