using Vendral.Game.Data;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.Screens;

namespace Vendral.Game.Meta.Player;

/// <summary>Sees to it that the game server knows the player as he is. Found in the root "core".</summary>
public sealed class PlayerManager : PlayersManager
{
    /// <summary>Several changes in a row are told at once.</summary>
    const float TellingDelay = 1;

    static readonly AsyncResult refused = AsyncResult.Failure(-1, null);

    readonly GameServerFeature gameServer = VNGC.Features.Need<GameServerFeature>();
    readonly ISaveManager saveManager = DI.Need<ISaveManager>();
    readonly LazyInject<MetaCurrencyManager> wallet = new();
    Task<AsyncResult>? creation;
    int changesToTell;

    public PlayerManager(PlayerState player)
    {
        Player = player;
        gameServer.Inject(this);
        gameServer.PlayerCore.UserRegistered += saveManager.ForceSave;
        DI.Add(this, "core");
    }

    /// <summary>He has another name, face or country.</summary>
    public event Block? OnPlayerInfoUpdate;

    /// <summary>The server is about to be told of him.</summary>
    public event Block? OnPlayerStateUpdate;

    public PlayerState Player { get; }

    /// <summary>Empty as long as no server was reached.</summary>
    public string PlayerId => Player.Id;

    /// <summary>Who chose no name is a guest with a number.</summary>
    public string ValidatedNickname => PlayerValidationHelper.ValidatedNickname(Player.Nick, PlayerId);
    public bool IsRegistered => gameServer.PlayerCore.Registered;

    /// <summary>A new player gets his id. Without a server he plays all the same, and it is asked again when it is needed.</summary>
    public async Task<AsyncResult> ValidatePlayer()
    {
        var (isValid, isOffline) = (TimeModule.IsValid, TimeModule.IsOffline);
        if (!isValid && !isOffline)
        {
            DebugUtils.LogMsg(this, $"if (!TimeModule.IsValid = {isValid} && !TimeModule.IsOffline) = {isOffline}");
            return AsyncResult.Failure(-1, "The time is not known.");
        }
        UpdateWeeklyScores();
        DebugUtils.LogMsg(this, $"ValidatePlayer Id = [{PlayerId}] isNewPlayer = {PlayerId.Length == 0}");
        if (VNGC.Features.Need<TRZAFeature>().NoInternetConnection)
            DebugUtils.LogMsg(this, "No Internet Connection");
        else
        {
            DebugUtils.LogMsg(this, "TRZA Connection confirm");
            await EnsureAccount();
        }
        return default;
    }

    /// <summary>Ends when he has registered or declined to, and at once for one who is registered.</summary>
    /// <returns>False where he is being asked already, on another way: that one goes on.</returns>
    public async Task<bool> RequestRegistration()
    {
        var screens = VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;
        if (screens.IsRegistering())
            return false;
        var answer = new TaskCompletionSource();
        var options = new PlayerRegisterPanelOptions
        {
            RegistrationSuccessHandler = answer.SetResult,
            RegistrationCancelHandler = answer.SetResult,
        };
        if (screens.OpenRegistration(options))
            await answer.Task;
        return true;
    }

    /// <summary>At once for a player who has an id.</summary>
    public async Task<AsyncResult> EnsureAccount() => PlayerId.Length > 0 ? default : await CreateAccount();

    /// <summary>
    /// The answer to <see cref="ServerConnection.UnknownPlayer"/>: he is created anew and the server told who he is. He
    /// keeps his old id unless he gets another.
    /// </summary>
    /// <param name="refusedKey">Signed the request that was refused. When he has a newer one, another request was faster.</param>
    public async Task<AsyncResult> RenewAccount(string refusedKey)
    {
        var created = refusedKey == Player.PrivateKey ? await CreateAccount() : default;
        return created.Success ? await Send() : created;
    }

    /// <param name="icon">As JSON text.</param>
    public async Task<AsyncResult> UpdatePlayer(string nickname, string icon, string country)
    {
        // nothing else asks for the time again, so without this a start without a server would spoil every second try
        if (!TimeModule.IsValid)
            await VNGC.Features.Need<ChronometerFeature>().Validate();
        var before = (Player.Nick, Player.Icon, Player.Country);
        (Player.Nick, Player.Icon, Player.Country) = (nickname, icon, country);
        if (!(await UpdatePlayer()).Success)
        {
            (Player.Nick, Player.Icon, Player.Country) = before;
            return refused;
        }
        saveManager.ForceSave();
        OnPlayerInfoUpdate.SafeInvoke();
        return default;
    }

    /// <summary>Tells the server his profile and score.</summary>
    public async Task<AsyncResult> UpdatePlayer()
    {
        if (!TimeModule.IsValid)
            return refused;
        if (await EnsureAccount() is { Success: false } failure)
            return failure;
        var key = Player.PrivateKey;
        var result = await Send();
        return result.ErrorCode == ServerConnection.UnknownPlayer ? await RenewAccount(key) : result;
    }

    public void UpdateWeeklyScores() => Player.UpdateWeeklyScore(TimeModule.ActualTime);

    public void SetActiveBadge(ActiveBadge? badge)
    {
        Player.ActiveBadge = badge;
        TellOthers().Forget();
    }

    public void SetUnlockedBadges(IEnumerable<PlayerBadge> badges)
    {
        Player.UpdateBadgeList(badges);
        TellOthers().Forget();
    }

    /// <summary>His badge or his subscription has changed. What does not get through goes with the next battle.</summary>
    public async Task TellOthers()
    {
        var change = ++changesToTell;
        await Wait.Seconds(TellingDelay, Loop.Real);
        if (change == changesToTell && PlayerId.Length > 0)
            await UpdatePlayer();
    }

    protected override ServerPlayer CreateInstance() => new();

    async Task<AsyncResult> Send()
    {
        Player.UpdateScore(Player.Score);
        UpdateWeeklyScores();
        Player.HardCurrency = wallet.OrNull?.GetCurrency(CurrencyType.Hard) ?? 0;
        Player.SubscriptionId = gameServer.PlayerCore.Game?.SubscriptionId ?? "";
        OnPlayerStateUpdate.SafeInvoke();
        var answer = await gameServer.Connection.UpdatePlayer(Player, PlayerId, PlayerId, battlePoints: 0);
        return new(answer.ErrorCode, answer.ErrorMessage);
    }

    /// <summary>All who ask meanwhile wait for the same one.</summary>
    Task<AsyncResult> CreateAccount() => creation is { IsCompleted: false } ? creation : creation = CreatePlayer();

    async Task<AsyncResult> CreatePlayer()
    {
        var created = await gameServer.Connection.CreatePlayer(Player);
        if (!created.Success)
        {
            DebugUtils.WarningMsg(this, $"CreatePlayerFail Code [{created.ErrorCode}] Message:{created.ErrorMessage}");
            return new(created.ErrorCode, created.ErrorMessage);
        }
        DebugUtils.LogMsg(this, $"CreatePlayerSuccess Id = [{PlayerId}]");
        saveManager.ForceSave();
        return default;
    }
}
