using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Core;

/// <summary>The framework's face: reaches the features from everywhere.</summary>
public static class VNGC
{
    static State Current => Context.Current.Part<State>();

    /// <summary>Null until the framework is set up.</summary>
    public static IFeatureStorage? Features => Current.Features;

    /// <summary>Also there before the framework is set up.</summary>
    public static LocalizationFeature Localization =>
        Features?.GetFeature<LocalizationFeature>() ?? (Current.Localization ??= new(null));

    public static void InternalInit(FeatureStorage features) => Current.Features ??= features;

    /// <summary>Ends the program after everyone saved.</summary>
    public static void Quit() => Loop.Quit();

    sealed class State
    {
        public FeatureStorage? Features;
        public LocalizationFeature? Localization;
    }
}
