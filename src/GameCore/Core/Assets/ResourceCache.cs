namespace Vendral.GameCore.Core;

/// <summary>Pictures and sounds that must be ready before the first screen. The start waits for it.</summary>
public sealed class ResourceCache : Component
{
    readonly string[] keys = [];
    Task? loading;

    /// <summary>Empty unless the last try failed.</summary>
    public string ErrorMessage { get; private set; } = "";

    /// <summary>Tries again only after a failure.</summary>
    public Task Initialize() => loading == null || ErrorMessage.Length > 0 ? loading = Load() : loading;

    async Task Load()
    {
        ErrorMessage = "";
        try
        {
            await Assets.Prepare(keys);
        }
        catch (Exception e)
        {
            Log.Error(nameof(ResourceCache), e);
            ErrorMessage = e.Message;
        }
    }
}
