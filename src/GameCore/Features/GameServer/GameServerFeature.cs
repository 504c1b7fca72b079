/*
 * Ties the server connection, the player's account and the game together, and saves whether the
 * account was registered. Connect builds Connection and PlayerCore, so Inject can be called only
 * after it. When CoreDefaults reports a game, ConnectWithGame hands its adapter and the connection
 * to PlayerCore. The registered flag travels from the save to PlayerCore in Restored and back in
 * Saving.
 */
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.Sessions;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>The way to the server that knows all players, and the account that this one has there.</summary>
public sealed class GameServerFeature(GameServerFeatureConfig config)
    : SaveableFeature<PlayerCoreState>(FeatureDependencyType.GameServer, "gs", "Game Server Feature")
{
    public override FeatureDependencyType[] DependencyMask =>
        [
            FeatureDependencyType.Sessions,
            FeatureDependencyType.CoreDefaults,
            FeatureDependencyType.TRZA,
            FeatureDependencyType.TRZAFiles,
        ];

    /// <summary>
    /// Null until Connect has run, in spite of its type; the same holds for PlayerCore.
    /// </summary>
    public ServerConnection Connection { get; private set; } = null!;
    public PlayerCore PlayerCore { get; private set; } = null!;
    /// <summary>
    /// Made with the feature itself, so it exists before Connect, which passes this same object to
    /// PlayerCore.
    /// </summary>
    public ProfileConfiguration ProfileConfiguration { get; } = new(config.ProfileIconsName);

    public void Inject(PlayersManager playersManager) => Connection.Inject(playersManager);

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        Connection = new(featureStorage.Sessions());
        PlayerCore = new(featureStorage.LoadParams<GameServerParams>(config.ParamsFileName), ProfileConfiguration);
        var coreDefaults = featureStorage.Need<CoreDefaultsFeature>();
        // The adapter is read when the event fires, not when the handler is added, because the
        // game may not be there yet.
        coreDefaults.OnGameConnectedToCore += () => ConnectWithGame(coreDefaults.GameAdapter);
    }

    protected override void Restored() => PlayerCore.SynchronizeRegistration(State.Registered);

    /// <summary>
    /// The flag can only go from false to true here: a saved true stays true even if PlayerCore
    /// says false. Before the feature is initialized PlayerCore has no say, so an early save keeps
    /// what was loaded.
    /// </summary>
    protected override void Saving() =>
        State.Registered |= InitState == InitializeState.Initialized && PlayerCore.Registered;

    void ConnectWithGame(IGameAdapter? game)
    {
        if (game != null)
            PlayerCore.Connect(game, new(game, Connection));
    }
}

public sealed class PlayerCoreState
{
    [JsonPropertyName("registered")]
    public bool Registered { get; set; }
}

/// <summary>The server's address and secret are not among them: they are the user's <see cref="ServerSettings"/>.</summary>
public sealed class GameServerParams : IPurchaseConfirmation
{
    /// <summary>Crystals for another name, face or country.</summary>
    public double UpdatePlayerCost { get; init; }
    public bool PurchaseConfirmationEnabled { get; init; }
    public DearPrice? PurchaseConfirmationFrom { get; init; }
}

/// <summary>The faces and flags from which players choose, loaded when they are first shown.</summary>
public sealed class ProfileConfiguration(string iconsName)
{
    public static ProfileConfiguration Current => VNGC.Features.Need<GameServerFeature>().ProfileConfiguration;

    public PredefinedIconsContainer ProfileIcons =>
        field ??= new DataSet("config").Get<PredefinedIconsContainer>(iconsName).Needed();
    public CountriesContainer Countries => field ??= new();
}

public sealed class GameServerFeatureConfig : FeatureConfig
{
    public string ParamsFileName { get; init; } = "game_server.json";

    /// <summary>A file of "config/pictures".</summary>
    public string ProfileIconsName { get; init; } = "player_icons";

    /// <summary>
    /// Connect loads its parameters by this same name, so the declared file and the loaded one must
    /// stay the same.
    /// </summary>
    public override IEnumerable<ParamsFile> ParamsFiles => [ParamsFile.Of<GameServerParams>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new GameServerFeature(this);
}

public static class GameServerFeatureExtensions
{
    /// <summary>
    /// Null means that the feature is absent, so callers can go on without it, unlike those of
    /// PlayerCore below.
    /// </summary>
    public static GameServerFeature? GameServer(this IFeatureStorage features) =>
        features.GetFeature<GameServerFeature>();

    /// <summary>For those who cannot do without it.</summary>
    public static PlayerCore PlayerCore(this IFeatureStorage features) => features.Need<GameServerFeature>().PlayerCore;
}
