using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Persistence;

/// <param name="Save">May be invalid when the status is; null where there is none.</param>
public readonly record struct SaveLoadResult(Save? Save, SaveStatus Status, SaveSelectionType SelectionType);

/// <summary>
/// Decides which document the game starts with: the one on this computer, one from another service, or none. Where two
/// are valid the player may have to choose.
/// </summary>
public sealed class SaveLoader(AlertsFeature? alerts)
{
    /// <param name="services">All others, in their order.</param>
    public async Task<SaveLoadResult> Load(Save? local, IEnumerable<ISaveService> services)
    {
        var valid = local is { Valid: true } ? local : null;
        var isValid = valid != null;
        var options = new SaveLoadOptions(valid?.SaveMetaInfo.PlayerId);
        foreach (var service in services.Where(s => s.Active))
        {
            if (valid != null && service is ISupportsResolution { CanResolve: true } resolution)
                return await Resolve(valid, service, await resolution.Resolve(valid), options);
            if (isValid && !service.PreferOverLocal || await Load(service, options) is not { } found)
                continue;
            return isValid || service is not ISupportsReset || await RequestResetSelection()
                ? new(found, SaveStatus.Valid, default)
                : new(null, SaveStatus.Discarded, default);
        }
        return new(
            local,
            local == null ? SaveStatus.NotFound
                : isValid ? SaveStatus.Valid
                : SaveStatus.Corrupted,
            default
        );
    }

    static async Task<SaveLoadResult> Resolve(
        Save local,
        ISaveService service,
        SaveSelectionType selection,
        SaveLoadOptions options
    )
    {
        var save = selection == SaveSelectionType.UserSelectedService ? await Load(service, options) : null;
        if (selection == SaveSelectionType.UserSelectedLocal)
            service.Save(local).Forget();
        return new(save ?? local, SaveStatus.Valid, selection);
    }

    /// <summary>Null where the service has no valid document.</summary>
    static async Task<Save?> Load(ISaveService service, SaveLoadOptions options)
    {
        try
        {
            return await service.Load(options) is { Result: { Valid: true } save } ? save : null;
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return null;
        }
    }

    /// <summary>Whether the player wants to go on with what was found elsewhere.</summary>
    Task<bool> RequestResetSelection() =>
        alerts.Needed().Ask<bool>(answer => new SaveRestoreAlert(() => answer(true), () => answer(false)));
}
