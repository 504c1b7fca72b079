using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features;

/// <summary>A feature that keeps something between launches: one entry of the save document.</summary>
public interface ICoreSaveable
{
    string SaveKey { get; }

    /// <summary>The entry as it is now.</summary>
    JsonNode? GenerateSaveData();

    void PrepareFromSave(JsonNode? saveData);

    /// <summary>There is no usable document: a new player.</summary>
    void SaveNotFound();

    /// <summary>The document is older than the feature.</summary>
    void SaveableSaveNotFound();
}
