using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Store;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The player's account: he registers once for nothing, and pays for later changes. The game carries both out.</summary>
public sealed class PlayerCore(GameServerParams parameters, ProfileConfiguration profileConfiguration)
{
    static readonly AsyncResult refused = AsyncResult.Failure(-1, null);

    PlayerProfileCache? profileCache;

    public event Block? UserRegistered;

    /// <summary>He has chosen a name, a face and a country. It never becomes false again.</summary>
    public bool Registered { get; private set; }
    public GameServerParams Params => parameters;
    public ProfileConfiguration ProfileConfiguration => profileConfiguration;

    /// <summary>Null until the game connects.</summary>
    public IGameAdapter? Game { get; private set; }

    /// <summary>There once the game has connected.</summary>
    public PlayerProfileCache ProfileCache => profileCache.Needed();

    public void Connect(IGameAdapter game, PlayerProfileCache profiles) => (Game, profileCache) = (game, profiles);

    /// <summary>Tells it of a registration that a save remembers.</summary>
    public void SynchronizeRegistration(bool registered) => Registered |= registered;

    public async Task<AsyncResult> RegisterPlayer(string nickname, Icon? icon, string country)
    {
        if (Registered || Game is not { } game)
            return refused;
        var result = await AsyncResult.Of(
            (onSuccess, onFail) => game.RegisterPlayer(nickname, TextOf(icon), country, onSuccess, onFail)
        );
        if (result.Success && !Registered)
        {
            Registered = true;
            UserRegistered.SafeInvoke();
        }
        return result;
    }

    /// <summary>Nothing is paid unless the server took the change.</summary>
    public async Task<AsyncResult> UpdatePlayerRequest(string nickname, Icon? icon, string country, bool isFree)
    {
        if (!Registered || Game is not { } game)
            return refused;
        if (isFree || Params.UpdatePlayerCost <= 0)
            return await UpdatePlayer(nickname, icon, country);
        if (
            game.IsAsked(Params.UpdatePlayerCost, Params)
            && !(await VNGC.Features.Alerts().ConfirmPurchase(Params.UpdatePlayerCost)).Success
        )
            return AsyncResult.Failure(GameErrorCodes.PurchaseCanceled, null);
        using var payment = await CrystalPayment.Prepare(game, Params.UpdatePlayerCost, goods: this);
        if (!payment.IsReserved)
            return payment.Result;
        var result = await UpdatePlayer(nickname, icon, country);
        if (result.Success)
            payment.Spend(PlaceOfSpendResources.UpdatePlayer);
        return result;
    }

    /// <summary>For nothing.</summary>
    public async Task<AsyncResult> UpdatePlayer(string nickname, Icon? icon, string country) =>
        Game is { } game
            ? await AsyncResult.Of(
                (onSuccess, onFail) => game.UpdatePlayer(nickname, TextOf(icon), country, onSuccess, onFail)
            )
            : refused;

    static string TextOf(Icon? icon) => (icon ?? Icon.CreateDefaultIcon()).ToJson().ToJsonString();
}
