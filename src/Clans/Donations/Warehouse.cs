using System.Text.Json.Nodes;
using Vendral.Clans.Badges;
using Vendral.Clans.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Donations;

/// <summary>
/// Asks the clan for resources of the game, gives them to other members, and keeps what they give until the player takes
/// it.
/// </summary>
public sealed partial class Warehouse : ClanModule
{
    static readonly AsyncResult refused = AsyncResult.Failure(-1, null);

    readonly ClanCore core;

    public Warehouse(ClanCore core)
    {
        this.core = core;
        core.OnMainInfo += _ => TryToValidateWithServer().Forget();
    }

    public override string SaveKey => "wrhs";
    public WarehouseState State { get; } = new();
    public WarehouseConfig Config => core.Params.Warehouse;

    static long Now => TimeModule.ActualTime;
    IReadOnlyList<GameResource> Resources => field ??= core.Game.CreateResourceList();

    /// <summary>Seconds until the player may ask again; 0 or less when he may.</summary>
    public long TimeTillRequest
    {
        get
        {
            var played = TimeModule.TotalTime - State.RequestPlayTime;
            return Math.Max(
                TimeModule.TimeTill(State.RequestBlockingTime, Config.BlockRequestInterval),
                played >= 0 ? Config.BlockRequestInterval - played.Value : 0
            );
        }
    }

    public bool IsRequestAvailableByTime() => TimeTillRequest <= 0;

    /// <summary>Those that the player can ask for now.</summary>
    public List<GameResource> GenerateAvailableResourcesList() => [.. Resources.Where(core.Game.IsAvailableResource)];

    public GameResource? GetResourceWithTypeById(int resourceType, long resourceId) =>
        Resources.FirstOrDefault(resource => resource.Type == resourceType && resource.Id == resourceId);

    /// <summary>Posts the player's request in the chat. He has one at a time, so who asks meanwhile gets its answer.</summary>
    public Task<AsyncResult> RequestResource(GameResource resource) =>
        core.Wishes.Ask(nameof(RequestResource), () => Request(resource));

    async Task<AsyncResult> Request(GameResource resource)
    {
        var (asked, amount) = (Now, core.Game.GetRequestingAmountOfResources(resource));
        if (amount < 0 || !IsRequestAvailableByTime())
            return refused;
        var answer = await core.Connection.RequestResource(core.Game.PlayerId, resource.Type, resource.Id, amount);
        if (!answer.Success)
        {
            // the answer may have got lost on its way: then the server lists the request. A look that runs may be older.
            if (validation != null)
                await validation;
            await ValidateWithServer();
            if (IsRefusal(answer) || IsRequestAvailableByTime())
                return answer;
        }
        State.CountRequest(asked + Config.BlockRequestInterval, TimeModule.TotalTime);
        core.Saves.Save(SavePriority.Important);
        core.Analytics.AddClanResourceRequestsCountToUserProfile(State.RequestsCount);
        core.State.PlayerBadgesStorage?.UpdateBadgeProgress(PlayerBadgeIds.ResourceRequest);
        core.State.UserPerformImportantAction();
        return default;
    }

    public override JsonNode ToJson() => State.ToJson();

    public override void FromJson(JsonNode data) => State.FromJson(data);

    sealed class Factory : IClanModuleFactory
    {
        public ClanModuleKind Kind => ClanModuleKind.Warehouse;

        public ClanModule Create(ClanCore core) => new Warehouse(core);
    }
}

public static class WarehouseExtensions
{
    extension(State state)
    {
        /// <summary>Null in a game without resources to give.</summary>
        public Warehouse? Warehouse => state.ClanModules.Get<Warehouse>();
    }
}
