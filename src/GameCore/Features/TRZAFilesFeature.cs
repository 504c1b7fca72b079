using System.Text;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Backend;

namespace Vendral.GameCore.Features;

/// <summary>The files of parameters and balance, by name.</summary>
public sealed class TRZAFilesFeature() : Feature(FeatureDependencyType.TRZAFiles, "TRZAFiles Feature")
{
    static readonly string[] folders = ["params", "balance"];

    /// <summary>From the start of the backend's client on.</summary>
    internal FilesModule? Downloaded { get; set; }

    /// <summary>The downloaded file of just this name, else the built-in one. Empty when there is neither.</summary>
    public string TextByName(string fileName) => GetFileFromTRZA(fileName) ?? Find(fileName)?.Text ?? "";

    /// <summary>Null unless it was downloaded.</summary>
    public string? GetFileFromTRZA(string fileName) => Downloaded?.GetFile(fileName);

    /// <summary>The first file of a zip archive whose name has these letters. A downloaded archive comes before a shipped one.</summary>
    /// <typeparam name="T">Bytes, a text, or a record of parameters.</typeparam>
    public T? GetAssetFromBundleByName<T>(string bundleName, string fileName)
        where T : class
    {
        var content = OpenBundle(bundleName)
            .FirstOrDefault(file => file.Key.Contains(fileName, StringComparison.OrdinalIgnoreCase))
            .Value;
        if (content is null or T)
            return content as T;
        var text = Encoding.UTF8.GetString(content);
        return text as T ?? RemoteParameters.Read<T>(Json.Parse(text));
    }

    /// <summary>Empty where it is missing or damaged.</summary>
    Dictionary<string, byte[]> OpenBundle(string name)
    {
        try
        {
            var archive = Downloaded?.GetFilePath(name) is { } path ? Files.Read(path) : Assets.Find(name)?.Bytes;
            return Unzipper.UnzipArchive(archive ?? []);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(TRZAFilesFeature), $"Failed to load AssetBundle! {name}: {e.Message}");
            return [];
        }
    }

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
