using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.Persistence;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;
using ServerConnection = Vendral.Clans.Wire.ServerConnection;

namespace Vendral.Clans.Core;

/// <summary>
/// All that a player does with clans, a file for each subject. An operation checks what can be known here, asks the
/// server once and writes its answer into the <see cref="State"/>. What is refused here fails with -1 and no message.
/// </summary>
public sealed partial class ClanCore
{
    const string LogTag = nameof(ClanCore);

    static readonly AsyncResult refused = AsyncResult.Failure(-1, null);

    readonly IFeatureStorage features;
    IGameAdapter? game;

    public ClanCore(ClansConfiguration configuration, ClanParams parameters, IFeatureStorage features)
    {
        (Configuration, Params, this.features) = (configuration, parameters, features);
        PlayerCore = features.PlayerCore();
        State = new(PlayerCore);
        Connection = new(configuration.ServerApiVersion, () => Game.PlayerKey);
        ClanCache = new(Connection);
        State.ClanModules.Create(this);
    }

    /// <summary>With <see cref="IsClansShowed"/>.</summary>
    public event Block<bool>? OnClansShowStateChanged
    {
        add => Screens.ClansShowStateChanged += value;
        remove => Screens.ClansShowStateChanged -= value;
    }

    public static ClanCore Current => VNGC.Features.Need<ClansFeature>().Core;

    public ClansConfiguration Configuration { get; }
    public ClanParams Params { get; }
    public State State { get; }
    public ServerConnection Connection { get; }
    public ClanCache ClanCache { get; }
    public OpenWishes Wishes { get; } = new();
    public PlayerCore PlayerCore { get; }

    /// <summary>These three are there once the game has connected.</summary>
    public IGameAdapter Game => game.Needed();
    public PlayerProfileCache ProfileCache => PlayerCore.ProfileCache;
    public IAnalyticsAdapter? Analytics { get; private set; }

    /// <summary>Whoever changes what is saved asks for it here.</summary>
    public ISaveProvider Saves => features.Need<SaveFeature>().SaveManager.Needed();

    /// <summary>Keeps what was bought without an answer.</summary>
    public CoreDefaultsFeature Defaults => features.Need<CoreDefaultsFeature>();

    /// <summary>The player looks at a panel of the clans.</summary>
    public bool IsClansShowed => Screens.IsClansShowed;

    ICoreScreensSystem Screens => features.Need<ScreensFeature>().CoreScreensSystem;
    string PlayerId => Game.PlayerId;

    public void ConnectWithGame(IGameAdapter gameAdapter, IAnalyticsAdapter? analyticsAdapter)
    {
        (game, Analytics) = (gameAdapter, analyticsAdapter);
        State.ClanModules.OnGameConnected();
        if (State.Registered)
            FullStateInitialize().Forget();
    }

    /// <summary>For the game to call at its start, as soon as it can give crystals: settles what a kill has left open.</summary>
    public void StartPlaying() => RepeatInviteClaims();

    /// <summary>Closes all panels of the clans but those of this class.</summary>
    public void CloseAllBesides<T>()
        where T : CorePanel => Screens.CloseAllBesides<T>();

    public void IntroduceClans() => State.ClansIntroduced = true;

    /// <summary>Crystals are taken only after the server's yes, and in the same frame as the goods are handed over.</summary>
    /// <param name="goods">Equal ones are paid one at a time, so that a double click pays once.</param>
    /// <param name="preferConfirmation">The player is asked first, where the parameters want that.</param>
    /// <param name="proof">
    /// That of the <see cref="Debt"/>, made as the server is asked. With it a purchase without an answer is paid, too.
    /// </param>
    public async Task<AsyncResult> Pay(
        object goods,
        PDouble price,
        PlaceOfSpendResources place,
        Func<Task<AsyncResult>>? askServer = null,
        Action? deliver = null,
        bool preferConfirmation = true,
        Func<string>? proof = null
    )
    {
        if (
            preferConfirmation
            && Game.IsAsked(price, Params)
            && !(await features.Alerts().ConfirmPurchase(price)).Success
        )
            return AsyncResult.Failure(GameErrorCodes.PurchaseCanceled, null);
        using var payment = await CrystalPayment.Prepare(Game, price, goods);
        if (!payment.IsReserved)
            return payment.Result;
        if (askServer != null && await Ask(askServer) is { Success: false } failure)
            return failure;
        if (!payment.Spend(place))
            return AsyncResult.Failure(GameErrorCodes.NotEnoughMoney, null);
        deliver?.Invoke();
        return default;

        Task<AsyncResult> Ask(Func<Task<AsyncResult>> ask) =>
            proof == null ? ask() : Defaults.Buy(new(place, price, proof()), ask);
    }

    public async Task<AsyncResult> UpdatePlayerRequest(string nickname, Icon? icon, string country) =>
        State.Registered
            ? await Pay(
                PlayerCore,
                Params.UpdatePlayerCost,
                PlaceOfSpendResources.UpdatePlayer,
                () => PlayerCore.UpdatePlayer(nickname, icon, country)
            )
            : refused;

    static AsyncResult<T> Failed<T>(AsyncResult failure) =>
        AsyncResult<T>.Failure(failure.ErrorCodeOrDefault, failure.ErrorMessage);
}
