using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.AppUpdate;

/// <summary>The service that brings new versions of the program.</summary>
public interface IAppUpdater
{
    bool CanStartImmediateUpdate { get; }

    /// <summary>Answers whether there is a newer one.</summary>
    Task<AsyncResult<bool>> CheckUpdates();

    /// <summary>Answers when the update has begun.</summary>
    Task<AsyncResult> StartImmediateUpdate();
}

/// <summary>Stands in for such a service. It finds what the stand-ins' "update" says ("found" or "none"), and installs nothing.</summary>
public sealed class LocalAppUpdater : IAppUpdater
{
    public bool CanStartImmediateUpdate => Answer == "found";

    static string Answer => StandIns.All.Text("update");

    public Task<AsyncResult<bool>> CheckUpdates() =>
        Task.FromResult<AsyncResult<bool>>(
            Answer.Length > 0 ? new(CanStartImmediateUpdate) : new(-1, "No updater initialized")
        );

    public Task<AsyncResult> StartImmediateUpdate()
    {
        if (!CanStartImmediateUpdate)
            return Task.FromResult(AsyncResult.Failure(-1, "Can't start immediate update"));
        Logger.Log(nameof(LocalAppUpdater), "Update started");
        return Task.FromResult(default(AsyncResult));
    }
}
