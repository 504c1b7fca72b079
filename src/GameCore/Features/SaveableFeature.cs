using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features;

/// <summary>
/// The base of a feature that keeps a record between launches: derive from this, name the record's members with
/// <see cref="System.Text.Json.Serialization.JsonPropertyNameAttribute"/> as they stand in the save, and use
/// <see cref="State"/>. Parameters that a server may change come from <see cref="RemoteParameters.LoadParams"/>.
/// </summary>
public abstract class SaveableFeature<TState> : Feature, ICoreSaveable
    where TState : class, new()
{
    readonly SavedPart part;
    JsonNode? early;

    protected SaveableFeature(FeatureDependencyType type, string saveKey, string? name = null)
        : base(type, name)
    {
        SaveKey = saveKey;
        part = new(Name);
        FeatureInitialized += ReadEarly;
    }

    public string SaveKey { get; }

    protected TState State { get; set; } = new();

    /// <summary>Until the feature is ready, an entry that came early is written back as it came.</summary>
    public JsonNode? GenerateSaveData()
    {
        if (early != null)
            return early.DeepClone();
        return part.Write(() =>
        {
            Saving();
            return SaveJson.Write(State);
        });
    }

    public void PrepareFromSave(JsonNode? saveData)
    {
        early = saveData?.DeepClone();
        if (InitState == InitializeState.Initialized)
            ReadEarly();
    }

    /// <summary>Also after a record that could not be read.</summary>
    public virtual void SaveNotFound() { }

    public virtual void SaveableSaveNotFound() { }

    /// <summary>The state was read from the save.</summary>
    protected virtual void Restored() { }

    /// <summary>The state is about to be written.</summary>
    protected virtual void Saving() { }

    void ReadEarly()
    {
        if (early == null)
            return;
        part.Read(early, Read);
        early = null;
    }

    JsonNode? Read(JsonNode? saved)
    {
        if (saved == null)
        {
            State = new();
            SaveNotFound();
            return null;
        }
        State = SaveJson.Read<TState>(saved) ?? State;
        var known = SaveJson.Write(State);
        Restored();
        return known;
    }
}
