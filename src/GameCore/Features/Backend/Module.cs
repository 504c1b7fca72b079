using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Backend;

/// <summary>One service of the client, which may take part in the version check and keep an entry in the state file.</summary>
public abstract class Module
{
    /// <summary>The letter by which the backend learns that it is active.</summary>
    public abstract string Abbreviation { get; }
    public bool IsActive { get; protected set; }

    public void Activate() => IsActive = true;

    /// <summary>Null keeps nothing.</summary>
    public virtual StateEntry? ToSave() => null;

    public virtual void AddParametersToServerGlobalRequestParameters(JsonObject data) { }

    public virtual void ProcessServerGlobalResponse(JsonNode data) { }

    public virtual void OnPauseApplication() { }

    public virtual void OnResumeApplication() { }

    /// <summary>What every module keeps, followed by its own.</summary>
    protected StateEntry Entry(string key, JsonObject own)
    {
        own.Insert(0, "active", IsActive);
        return new(key, own.ToJsonString());
    }
}

/// <summary>The settings of a module, which make it.</summary>
[Kind]
public abstract class ModuleConfig
{
    /// <param name="saved">The entry of the state file under a key, if there is one.</param>
    public abstract Module CreateModule(Manager client, Func<string, JsonObject?> saved);
}
