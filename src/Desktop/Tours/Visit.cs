using System.Diagnostics.CodeAnalysis;
using System.Text;
using System.Text.Json.Nodes;
using R3;
using SkiaSharp;
using Vendral.Game.Arena;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.AppUpdate;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Routing;
using AppController = Vendral.Game.App.AppController;

namespace Vendral.Desktop.Tours;

/// <summary>
/// The whole program on a stage without a window, and the ways that a player takes through it. His files, the clock and
/// the servers outlast a <see cref="Restart"/>.
/// </summary>
sealed class Visit : IDisposable
{
    const string ConsentButton = "signUpButton";

    public const string Nickname = "Tin Tom";

    readonly VisitClock clock = new();
    readonly List<string> earlierErrors = [];
    readonly HashSet<string> expectedErrors = [];
    JsonObject? standIns;
    Dictionary<string, byte[]>? sentFiles;
    int sentVersion = 100;
    Setup setup;

    /// <param name="user">The folder of the player's files; null keeps them in memory.</param>
    /// <param name="content">A folder in place of the shipped content.</param>
    /// <param name="profile">One of <see cref="Profiles"/>; null for the game as shipped.</param>
    public Visit(
        Vector2? size = null,
        int seed = 1,
        string? user = null,
        string? content = null,
        string? profile = null
    )
    {
        var files = user == null ? new(null) : UserFolder.Open(user);
        setup = Stage.SetupOf(seed, size, content, user, profile) with { Files = files, Clock = clock };
        SetStage();
        var servers = Servers.Setup();
        Server = new(Servers.Create(servers with { ReadRemoteFiles = () => sentFiles ?? servers.ReadRemoteFiles() }));
        Network.Handler = Server.Connect();
    }

    /// <summary>A picture was taken under this name.</summary>
    public event Action<string, SKBitmap>? Shot;

    /// <summary>Another one after each restart.</summary>
    public Stage Stage { get; private set; }
    public ServerLine Server { get; }

    /// <summary>Of all starts, but for those that were expected.</summary>
    public IEnumerable<string> Errors =>
        earlierErrors.Concat(Stage.Errors).Where(error => !expectedErrors.Contains(error));

    /// <summary>The player has chosen to leave the game.</summary>
    public bool HasQuit { get; private set; }

    /// <summary>A walk that wants to see the question for consent answers it by itself.</summary>
    public bool SeesConsent { get; set; }

    /// <summary>Offers begin and hang in the hub either way, but only with this do they open by themselves.</summary>
    public bool SeesOffers { get; set; }

    /// <summary>The same for the calendar.</summary>
    public bool SeesCalendar { get; set; }

    /// <summary>Badges are earned either way, but only with this do they announce themselves.</summary>
    public bool SeesBadges { get; set; }

    /// <summary>A walk that wants to see new enemies announced sends the window away by itself.</summary>
    public bool SeesNewEnemies { get; set; }

    /// <summary>Battles stop for a choice of bonuses only with this.</summary>
    public bool SeesBonuses { get; set; }

    /// <summary>Without this the player has read the news, and meets neither interstitials nor the question for a rating.</summary>
    public bool SeesServices { get; set; }

    /// <summary>So only the computer's clock knows how long the game was closed.</summary>
    public bool IsOffBetweenStarts { get; set; }
    public GameState State => Get<GameState>();
    public IRouter Router => Get<IRouter>();

    bool IsHeldByConsent => setup.Profile != null && !SeesConsent && Stage.Find(ConsentButton) != null;

    public static T Get<T>()
        where T : class => DI.Need<T>();

    /// <summary>Starts the program and returns at once. A new player is led into his first battle.</summary>
    /// <param name="prepare">Changes the player's state before the first screen opens.</param>
    public void Start(Action<GameState>? prepare = null)
    {
        var app = Templates.Build<AppController>("ui/App", Scenes.Persistent);
        app.RecentInitializationEvent.Where(step => step == InitializationEvent.InitPlayer)
            .Subscribe(_ => prepare?.Invoke(State));
        app.RecentInitializationEvent.Where(step => step == InitializationEvent.StartLoadScene)
            .Subscribe(_ => CalmTheHub());
        app.RecentInitializationEvent.Where(step => step == InitializationEvent.InitPlayer && !SeesServices)
            .Subscribe(_ => MarkNewsRead());
    }

    /// <summary>Starts the program for a player who has the tutorial behind him.</summary>
    /// <param name="prepare">Changes his state before the first screen opens.</param>
    /// <param name="isRegistered">Off for one whom Battle still asks for his name.</param>
    public void OpenHub(Action<GameState>? prepare = null, bool isRegistered = true)
    {
        Start(state =>
        {
            state.TutorialState.Complete();
            if (isRegistered)
                (state.PlayerState.Nick, state.PlayerState.Country) = (Nickname, "gb");
            VNGC.Features.PlayerCore().SynchronizeRegistration(isRegistered);
            prepare?.Invoke(state);
        });
        WaitFor(RoutKeys.Hub.hubBattlePage);
        if (isRegistered)
            Get<PlayerManager>().UpdatePlayer().Forget();
        Stage.Run(1);
    }

    /// <summary>From the hub to the moment at which the curtain has risen.</summary>
    public void EnterBattle()
    {
        EnterArena();
        Attack();
    }

    /// <summary>From the arena, past whatever it has to tell, to the moment at which the curtain has risen.</summary>
    public void Attack()
    {
        for (var alerts = VNGC.Features.Alerts(); alerts.HasAlertInSight; Stage.Run(.6f))
            Stage.Press(Key.Escape);
        if (!SeesNewEnemies)
            State.ActivitiesState.Storyline.CurrentLocation.ShowedNewEnemies();
        // a walk about something else should not have to take the arena's chest or buy its energy
        if ((Stage.Find("takeRewardButton") ?? Stage.Find("buyEnergyButton")) != null)
            Get<ArenaManager>().StartBattle(isFree: true).Forget();
        else
            Stage.Click("attackButton");
        WaitPastConsent(
            () => IsAt(RoutKeys.Battle.main) || IsAt(RoutKeys.Alerts.newEnemyAlert),
            30,
            "The opening of the battle"
        );
        if (!SeesBonuses)
            foreach (var offers in CardTable.World.Having<CheckBonusTag>().ToList())
                offers.Destroy();
    }

    /// <summary>From the hub until the page stands still.</summary>
    public void EnterArena()
    {
        Stage.Click("startBattleButton");
        if (!Get<PlayerManager>().IsRegistered)
        {
            Stage.Run(.5f);
            Stage.Click("registration/saveButton");
        }
        Stage.Until(() => Stage.Find("leftBlockController") != null, what: "The opening of the arena");
        // the way into battle lies under the same pointer
        Stage.Run(Input.DoubleClickTime);
    }

    /// <summary>Decides the battle without fighting it out, and waits for the end screen.</summary>
    public void Decide(BattleResult result)
    {
        Get<BattleController>().SetBattleResult(result);
        WaitFor(RoutKeys.Battle.endBattle);
    }

    /// <summary>
    /// The window is minimised for so long: play time, the computer's clock and the servers' move together. Returns when
    /// the game has caught up.
    /// </summary>
    public void Pass(TimeSpan time)
    {
        Loop.Pause();
        clock.Seconds += time.TotalSeconds;
        Loop.Skip(time.TotalSeconds);
        Loop.Resume();
        Stage.Run(.2f);
    }

    /// <summary>The backend offers these files as a newer version from the next start on.</summary>
    public void Send(IReadOnlyDictionary<string, string> files)
    {
        sentFiles = files.ToDictionary(file => file.Key, file => Encoding.UTF8.GetBytes(file.Value));
        StandIns.All["version_check"]!["files"] = new JsonObject { ["version"] = ++sentVersion, ["player_group"] = 0 };
    }

    /// <summary>Sets the clock forward or back although no time passes. The servers read it, too, unless they are cut off.</summary>
    public void TurnClock(TimeSpan by) => clock.Error += by;

    /// <summary>Leaves the game and starts it again on the same files. Returns at once, as <see cref="Start"/> does.</summary>
    /// <param name="later">The time between the two.</param>
    /// <param name="isKilled">The game gets no chance to save; only what it has begun to write arrives.</param>
    /// <param name="prepare">As for <see cref="Start"/>.</param>
    public void Restart(TimeSpan later = default, bool isKilled = false, Action<GameState>? prepare = null)
    {
        if (!isKilled)
            Device.Quit();
        earlierErrors.AddRange(Stage.Errors);
        Stage.Dispose();
        clock.Seconds += later.TotalSeconds;
        // each battle of a start has the next seed, and none should be fought again
        setup = setup with
        {
            Seed = setup.Seed + 100 * Rng.Apart,
        };
        SetStage();
        Network.Handler = Server.Connect();
        Start(prepare);
    }

    public bool IsAt(RoutKey screen) =>
        DInjector.HasRootWithTag("core")
        && DI.Get<IRouter>("core") is { IsLoadingActive: false } router
        && router.CurrentRout.Value?.Is(screen) == true;

    /// <summary>Runs until a screen is on top and no curtain hides it.</summary>
    public void WaitFor(RoutKey screen, float atMost = 30) =>
        WaitPastConsent(() => IsAt(screen), atMost, $"The opening of the screen {screen}");

    /// <summary>Runs until the game is built, which is before the first curtain rises.</summary>
    public void WaitForGame() =>
        WaitPastConsent(
            () => DInjector.HasRootWithTag("core") && DI.Get<TutorialController>("core") != null,
            60,
            "The start"
        );

    /// <summary>For a walk that shows a failure: runs until an error with these words is logged, which then is none.</summary>
    public void ExpectError(string words)
    {
        WaitPastConsent(() => Errors.Any(error => error.Contains(words)), 10, $"The error \"{words}\"");
        expectedErrors.Add(Errors.First(error => error.Contains(words)));
    }

    /// <summary>Takes a picture, if anybody wants one.</summary>
    public void Shoot(string name)
    {
        if (Shot == null)
            return;
        using var picture = Stage.Picture();
        Shot(name, picture);
    }

    public void Dispose()
    {
        Stage.Dispose();
        Server.Dispose();
    }

    static void MarkNewsRead() =>
        VNGC
            .Features.GetFeature<AppUpdateFeature>()
            ?.PrepareFromSave(new JsonObject { ["bundle_ver"] = Device.Version });

    void CalmTheHub()
    {
        if (!SeesBadges)
            VNGC.Features.Alerts().AddBlocker(this, AlertKinds.Badge);
        if (!SeesOffers)
            Silence(HubPopup.Offer);
        if (!SeesCalendar)
            Silence(HubPopup.Calendar);
        if (!SeesServices)
        {
            Silence(HubPopup.Interstitial);
            Silence(HubPopup.Rating);
        }

        static void Silence(HubPopup popup) => Get<HubPopups>().Set(popup, () => false, () => Task.CompletedTask);
    }

    void WaitPastConsent(Func<bool> condition, float atMost, string what)
    {
        Stage.Until(() => condition() || IsHeldByConsent, atMost, what);
        if (!IsHeldByConsent)
            return;
        Stage.Run(.5f);
        Stage.Click(ConsentButton);
        Stage.Until(condition, atMost, what);
    }

    [MemberNotNull(nameof(Stage))]
    void SetStage()
    {
        (Stage, HasQuit) = (new(setup), false);
        Loop.Skip(clock.Seconds);
        Loop.Boot = IsOffBetweenStarts ? null : "the only one";
        Loop.At(FrameStep.Input, () => clock.Seconds += Loop.Step);
        Loop.Quitting += () => HasQuit = true;
        Modules.Add();
        StandIns.All = standIns ??= StandIns.All;
    }
}
