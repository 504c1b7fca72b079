using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Stickers;

/// <summary>The stickers for the clan's chat: which there are, which the player has, and how he comes by more.</summary>
public sealed class StickersStorage : ClanModule
{
    const string LogTag = "Stickers";

    readonly ClanCore core;
    readonly StickersCache stickersCache;
    readonly Dictionary<string, OwnedSticker> stickersById = [];

    /// <summary>Being bought, from the question to the player until the end.</summary>
    readonly HashSet<string> purchases = [];

    /// <summary>How many have the pictures in use. The first load counts for none of them, and stays for the first.</summary>
    int stickersCacheLoadLevel;

    public StickersStorage(ClanCore core)
    {
        this.core = core;
        core.OnStickerSent += AddStickerUsage;
        stickersCache = new(core.Params.StickerPackBundlesInfo);
        stickersCache.OnStickerPacksLoaded += () =>
        {
            StickersDictionary = stickersCache.AllStickers();
            OnStickersUpdated.SafeInvoke();
        };
        stickersCache.Load();
    }

    /// <summary>The player has another one, or has used one, or the pictures were loaded anew.</summary>
    public event Block? OnStickersUpdated;

    public override string SaveKey => "stckrs";

    /// <summary>In the order of the packs. Their pictures are there only while somebody has them in use.</summary>
    public OrderedDictionary<string, StickerData> StickersDictionary { get; private set; } = [];

    long TotalUsageCount => stickersById.Values.Sum(sticker => (long)sticker.UsageCount);

    /// <summary>Each call is followed by one of <see cref="UnloadCachedStickers"/>.</summary>
    public void LoadStickersFromCache()
    {
        if (stickersCacheLoadLevel++ == 0)
            stickersCache.Load();
    }

    public void UnloadCachedStickers()
    {
        if (--stickersCacheLoadLevel == 0)
            stickersCache.Unload();
    }

    /// <summary>Null for one that no pack has.</summary>
    public StickerData? GetStickerData(string stickerId) => StickersDictionary.GetValueOrDefault(stickerId);

    public bool CheckStickerOwned(string stickerId) => stickersById.ContainsKey(stickerId);

    /// <summary>0 for one that he does not have.</summary>
    public int GetUsageCount(string stickerId) => stickersById.GetValueOrDefault(stickerId)?.UsageCount ?? 0;

    public bool CheckStickerToShow(StickerData sticker) =>
        sticker.StickerType == StickerType.Buyable || CheckStickerOwned(sticker.Id);

    public async Task<AsyncResult> TryBuySticker(string stickerId)
    {
        if (GetStickerData(stickerId) is not { } sticker)
            return Refuse($"Sticker with id:{stickerId} not find!");
        if (CheckStickerOwned(stickerId))
            return Refuse("Sticker already bought!");
        if (!purchases.Add(stickerId))
            return Refuse("Sticker is being bought!");
        try
        {
            var result = await core.Pay(
                sticker.Id,
                sticker.Price,
                PlaceOfSpendResources.BuySticker,
                // it may have been given to him while he was asked
                () => Task.FromResult(CheckStickerOwned(stickerId) ? Refuse("Sticker already bought!") : default),
                () => SetStickerBought(stickerId)
            );
            Report(result);
            return result;
        }
        finally
        {
            purchases.Remove(stickerId);
        }
    }

    /// <summary>For the game to call. One that he has stays as it is.</summary>
    public void AddStickerToPlayer(string stickerId, bool showNewStickerAlert)
    {
        if (CheckStickerOwned(stickerId))
            return;
        if (showNewStickerAlert && GetStickerData(stickerId) != null)
            VNGC.Features.Alerts()
                .AddAlert(new NewStickerAlert(stickerId, VNGC.Localization.Get("CHAT_STICKERS_NEW_STICKER")));
        SetStickerBought(stickerId);
    }

    public void SetStickerBought(string stickerId)
    {
        stickersById.TryAdd(stickerId, new());
        Save();
    }

    public override JsonNode ToJson() =>
        new JsonObject(
            stickersById.Select(sticker =>
                KeyValuePair.Create<string, JsonNode?>(
                    sticker.Key,
                    new JsonObject { ["sgcntk"] = sticker.Value.UsageCount }
                )
            )
        );

    public override void FromJson(JsonNode data)
    {
        foreach (var (id, sticker) in data as JsonObject ?? [])
            stickersById.TryAdd(id, new() { UsageCount = sticker.Int("sgcntk") });
    }

    void AddStickerUsage(string stickerId)
    {
        if (!stickersById.TryGetValue(stickerId, out var sticker))
            return;
        sticker.UsageCount++;
        core.Analytics.AddStickerMessageCountToUserProfile(TotalUsageCount);
        Save();
    }

    void Save()
    {
        core.Saves.Save(SavePriority.Important);
        OnStickersUpdated.SafeInvoke();
    }

    void Report(AsyncResult result)
    {
        if (result.Success)
        {
            core.Analytics.OnBuySticker(core.State.User?.Score ?? 0, core.Game.CurrencyAmount);
            VNGC.Features.Notifications()
                ?.ShowNotification(NotificationType.Positive, VNGC.Localization.Get("CHAT_STICKER_BUY"));
            return;
        }
        core.Analytics.OnBuyStickerError(result.ErrorCodeOrDefault);
        if (result.ErrorCode is not (GameErrorCodes.PurchaseCanceled or GameErrorCodes.NotEnoughMoney))
            ClanTexts.Warn("CHAT_STICKER_BUY_ERROR", result);
    }

    static AsyncResult Refuse(string reason)
    {
        Log.Warn(LogTag, reason);
        return AsyncResult.Failure(1, reason);
    }

    sealed class OwnedSticker
    {
        /// <summary>How often he has sent it.</summary>
        public int UsageCount { get; set; }
    }
}

sealed class StickersFactory : IClanModuleFactory
{
    public ClanModuleKind Kind => ClanModuleKind.Stickers;

    public ClanModule Create(ClanCore core) => new StickersStorage(core);
}

public static class StickersExtensions
{
    extension(State state)
    {
        /// <summary>Null when it is switched off.</summary>
        public StickersStorage? StickersStorage => state.ClanModules.Get<StickersStorage>();
    }
}
