using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features;

/// <summary>The files of parameters and balance, by name.</summary>
public sealed class TRZAFilesFeature() : Feature(FeatureDependencyType.TRZAFiles, "TRZAFiles Feature")
{
    static readonly string[] folders = ["params", "balance"];

    /// <summary>From the start of the backend's client on.</summary>
    public FilesModule? Downloaded { get; internal set; }

    /// <summary>The downloaded file of just this name, else the built-in one. Empty when there is neither.</summary>
    public string TextByName(string fileName) => GetFileFromTRZA(fileName) ?? Find(fileName)?.Text ?? "";

    /// <summary>Null unless it was downloaded.</summary>
    public string? GetFileFromTRZA(string fileName) => Downloaded?.GetFile(fileName);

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
