using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Persistence;

/// <summary>Keeps the save with the player's account, wherever a provider reaches one.</summary>
public sealed class CloudSaveService(CloudSaveProvider provider, AlertsFeature? alerts)
    : ISaveService,
        ISupportsResolution,
        ISupportsReset
{
    /// <summary>What the cloud held and nobody could read, kept from being written over.</summary>
    public const string UnreadableName = "main.state.cloud";

    const string PlayerIdKey = "plrId";

    /// <summary>The cloud holds a document that this session has not seen.</summary>
    bool isUnseen;

    public bool Active => provider.Active;
    public SaveLocationType LocationType => SaveLocationType.Cloud;
    public SaveServiceLoadPriority LoadPriority => SaveServiceLoadPriority.Cloud;
    public bool SaveOnTimerElapse => provider.RequiresTimerCheck;
    public bool CanResolve => provider.CanResolve;

    /// <summary>The last load found a document that this game cannot go on with, and has kept it aside.</summary>
    public bool IsUnreadable { get; private set; }

    TravelCodec Codec => new(provider.Key);

    /// <summary>The account of the last save in the cloud; empty for none.</summary>
    public static string SavedPlayerId
    {
        get => Prefs.Get(PlayerIdKey, "");
        set => Prefs.Set(PlayerIdKey, value);
    }

    public async Task<AsyncResult> Save(Save save)
    {
        if (isUnseen)
            return AsyncResult.Failure(-1, "The save in the cloud could not be fetched, so it is left as it is.");
        SavedPlayerId = provider.PlayerId ?? "";
        return await provider.Save(Codec.Encode(save), save.SaveMetaInfo);
    }

    public async Task<AsyncResult<Save>> Load(SaveLoadOptions options)
    {
        isUnseen = true;
        try
        {
            var answer = await provider.Load(options);
            if (!answer.Success)
            {
                isUnseen = await provider.GetLastSaveTime() > 0;
                return AsyncResult<Save>.Failure(answer.ErrorCodeOrDefault, answer.ErrorMessage);
            }
            var save = Codec.Decode(answer.Result);
            if (!save.Success)
                Files.Write(UnreadableName, answer.Result.Needed().Data);
            (IsUnreadable, isUnseen) = (!save.Success, false);
            return save;
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return AsyncResult<Save>.Failure(-1, e.Message);
        }
    }

    /// <summary>Asks the player when more was played in the cloud's document, and it can be had.</summary>
    public async Task<SaveSelectionType> Resolve(Save local)
    {
        var localTime = local.SaveMetaInfo.SaveTime;
        var cloudTime = await provider.GetLastSaveTime();
        if (localTime < 1 || localTime >= cloudTime || !(await Load(new(local.SaveMetaInfo.PlayerId))).Success)
            return SaveSelectionType.LocalIsNewer;
        return await alerts
            .Needed()
            .Ask<SaveSelectionType>(choose => new SaveSelectAlert(
                localTime,
                cloudTime,
                () => choose(SaveSelectionType.UserSelectedLocal),
                () => choose(SaveSelectionType.UserSelectedService)
            ));
    }
}

/// <summary>The player's account with some cloud. This one is nobody's: a real one replaces it all.</summary>
public class CloudSaveProvider
{
    /// <summary>Off: the game saves on this computer only.</summary>
    public virtual bool Active => false;
    public virtual bool Connected => false;
    public virtual string? PlayerId => null;

    /// <summary>A secret that the account tells every computer on which it is signed in.</summary>
    public virtual string Key => "";

    /// <summary>The player's progress belongs to one account.</summary>
    public virtual bool RequiresPlayerIdCheck => false;

    /// <summary>It must not be asked too often.</summary>
    public virtual bool RequiresTimerCheck => false;

    /// <summary>It can tell how old its document is.</summary>
    public virtual bool CanResolve => false;

    public virtual Task<AsyncResult> Initialize() => Task.FromResult(default(AsyncResult));

    public virtual Task CheckConnection()
    {
        Tell("Check cloud connection");
        return Task.CompletedTask;
    }

    public virtual Task<AsyncResult> Save(EncodedSave save, SaveMetaInfo metaInfo)
    {
        Tell($"Send save state with name {LocalSaveStorage.FileName} to cloud.");
        return Task.FromResult(AsyncResult.Failure(-1, null));
    }

    public virtual Task<AsyncResult<EncodedSave>> Load(SaveLoadOptions options)
    {
        Tell($"Take save state with name {LocalSaveStorage.FileName} from cloud.");
        return Task.FromResult(AsyncResult<EncodedSave>.Failure(-1, null));
    }

    public virtual Task<AsyncResult> DeleteSave()
    {
        Tell("Delete cloud save");
        return Task.FromResult(default(AsyncResult));
    }

    /// <summary>Seconds that were played then.</summary>
    public virtual Task<long> GetLastSaveTime()
    {
        Tell("Getting last save time from cloud.");
        return Task.FromResult(-1L);
    }

    static void Tell(string line) => Logger.Log(nameof(CloudSaveProvider), line);
}
