using Vendral.GameCore.Features;

namespace Vendral.GameCore.Persistence;

/// <summary>The files of parameters and balance, by name.</summary>
public sealed class TRZAFilesFeature() : Feature(FeatureDependencyType.TRZAFiles, "TRZAFiles Feature")
{
    static readonly string[] folders = ["params", "balance"];

    /// <summary>Empty when there is no such file.</summary>
    public string TextByName(string fileName)
    {
        var name = Path.GetFileNameWithoutExtension(fileName);
        return folders.Select(f => Assets.Find($"{f}/{name}", ".json")?.Text).FirstOrDefault(t => t != null) ?? "";
    }
}
