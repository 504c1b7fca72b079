using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features;

/// <summary>The files of parameters and balance, by name.</summary>
public sealed class TRZAFilesFeature() : Feature(FeatureDependencyType.TRZAFiles, "TRZAFiles Feature")
{
    static readonly string[] folders = ["params", "balance"];

    /// <summary>Empty when there is no such file.</summary>
    public string TextByName(string fileName) => Find(fileName)?.Text ?? "";

    /// <summary>The file as the game was shipped with it.</summary>
    internal static AssetFile? Find(string fileName)
    {
        var name = Path.GetFileNameWithoutExtension(fileName);
        return folders.Select(folder => Assets.Find($"{folder}/{name}", ".json")).FirstOrDefault(file => file != null);
    }
}

public sealed class TRZAFilesFeatureConfig : FeatureConfig
{
    public override Feature CreateFeature(IAppEvents appEvents) => new TRZAFilesFeature();
}
