using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Battle.Flow;

/// <summary>Knows who can tell the player's standing in the arena. Found in the root "core"; without one it is 0.</summary>
public interface IArenaPoints
{
    int GetPlayerPoints();
}

/// <summary>Describes the battle that is fought or about to be: place and wave, both armies, what lies on the lanes.</summary>
public sealed class BattleState : IBattleProperties
{
    const string Blueprints = "config/blueprints.json";

    readonly LazyInject<IArenaPoints> arena = new();
    readonly Live<float> battleSpeed = new(0);
    GameState state = null!;
    BattleConfig battleConfig = null!;
    BlueprintsConfig blueprints = null!;
    BonusConfig bonuses = null!;
    UnitPropertiesConfig propertiesConfig = null!;
    UnitsViewConfig looks = null!;
    DeckEnemiesConfig decks = null!;
    MapsDataConfig maps = null!;

    /// <summary>Null while no battle is described, as are the next three.</summary>
    public StorylineBattleInfo? BattleInfo { get; private set; }
    public BattlePropertiesInfo? PropertiesInfo { get; private set; }
    public ArmyInfo? PlayerArmy { get; private set; }
    public ArmyInfo? EnemyArmy { get; private set; }
    public IReadOnlyList<ObstacleInfo> Obstacles { get; private set; } = [];

    /// <summary>The deck that the opponent plays with.</summary>
    public DeckData EnemyDeck { get; private set; } = new();
    public Live<float> BattleSpeed => battleSpeed;

    /// <summary>The described place is on view without a fight.</summary>
    public bool IsLocationOpen { get; private set; }

    /// <summary>Seconds between two actions of the opponent.</summary>
    public float EnemyActionCooldown { get; private set; }

    public void Init(GameState state)
    {
        this.state = state;
        var configs = DI.Need<IConfigsProvider>();
        battleConfig = configs.GetConfig<BattleConfig>().Needed();
        blueprints = configs.GetConfig<BlueprintsConfig>().Needed();
        bonuses = configs.GetConfig<BonusConfig>().Needed();
        propertiesConfig = configs.GetConfig<UnitPropertiesConfig>().Needed();
        looks = configs.GetConfig<UnitsViewConfig>().Needed();
        decks = DI.Need<DeckEnemiesConfig>();
        maps = DI.Need<MapsDataConfig>();
        DI.Add(this, "core");
        DI.Add<IBattleProperties>(this, "core");
    }

    /// <summary>Describes a battle anew. What the authored data lacks for it is told as a <see cref="ContentException"/>.</summary>
    /// <param name="selectHeroes">The player's deck by unit id; places may be empty.</param>
    /// <param name="deckLead">By how many rows the enemy's deck is better than the player's points ask for.</param>
    public void CreateStorylineBattle(
        int locationIndex,
        int waveIndex,
        IReadOnlyList<string> selectHeroes,
        int deckLead = 0
    )
    {
        BattleInfo = new(state.ActivitiesState.Storyline, locationIndex, waveIndex);
        state.ActivitiesState.Storyline.OpenGains = BattleInfo.RewardInfo;
        PropertiesInfo?.Dispose();
        PropertiesInfo = new(state.MetaState.PropertiesInfo, propertiesConfig);
        EnemyDeck = ChooseEnemyDeck(deckLead);
        EnemyActionCooldown = ChooseEnemyActionCooldown();
        EnemyArmy = new([
            .. EnemyDeck
                .Cards.Select(c => c.CardId)
                .Where(id => id != "")
                .Distinct()
                .Select(id => CreateUnit(id, false)),
            CreateCastle(false),
        ]);
        EnemyArmy.GenerateDeck(null);
        PlayerArmy = new([.. CreatePlayerInfos(selectHeroes), CreateCastle(true)]);
        PlayerArmy.GenerateDeck(selectHeroes);
        UpdateLocationObstacles(BattleInfo.Location);
        Obstacles = [.. CreateObstacleInfos(BattleInfo.WaveData)];
        UpdateEnemySkeleton(BattleInfo.Location);
    }

    /// <summary>
    /// The player has his card, or opponents of the player's strength do; or one of his class, which looks like him.
    /// </summary>
    public bool IsKnownByCard(KnownEnemy enemy) =>
        state.BuildingsState.GetSaveData(enemy.Key) != null
        || decks
            .Decks.Where(IsReached)
            .SelectMany(deck => deck.Cards)
            .Select(card => card.CardId)
            .Concat(state.HeroesState.HeroesOpen.Select(hero => hero.Key))
            .Any(id => id == enemy.Key || blueprints.GetUnitBlueprintDataById(id)?.MainClass == enemy.Type);

    /// <summary>All who may come on in the next battle at a location, without describing one.</summary>
    public List<UnitInfo> ForeseeUnits(LocationInfo location, IReadOnlyList<string> selectHeroes) =>
        [
            .. CreatePlayerInfos(selectHeroes),
            .. ForeseeGifts(location, location.SelectedWave),
            .. ChooseEnemyDeck().Cards.Where(c => c.CardId != "").Select(c => CreateUnit(c.CardId, false)),
            .. location
                .Data.Skins.Where(skin =>
                    location.Data.Waves[location.SelectedWave].Steps.Any(s => s.Type == skin.Type)
                )
                .Select(skin => CreateUnit(skin.ViewId, false)),
            .. ObstacleInfo
                .Placed(location.Data.Obstacles.Concat(location.Data.Waves[location.SelectedWave].Obstacle))
                .Select(o => CreateObstacle(o.Type, o.Line, o.Point).AsUnitInfo()),
            CreatePlainCastle(true),
            CreatePlainCastle(false),
        ];

    /// <summary>All whom a bonus may bring.</summary>
    public IEnumerable<UnitInfo> ForeseeGifts(LocationInfo location, int wave) =>
        bonuses
            .GetCards(Array.IndexOf(state.ActivitiesState.Storyline.Locations, location), wave)
            .Select(card => CreateUnit(card, true));

    public void SetLocationOpenState(bool value) => IsLocationOpen = value;

    public void Reset()
    {
        IsLocationOpen = false;
        PropertiesInfo?.Dispose();
        (BattleInfo, PropertiesInfo, PlayerArmy, EnemyArmy) = (null, null, null, null);
    }

    /// <summary>An index that the settings lack gives the usual speed.</summary>
    public void SetBattleSpeed(int index)
    {
        var speeds = battleConfig.BattleSpeeds;
        battleSpeed.Value = speeds[index >= 0 && index < speeds.Count ? index : battleConfig.DefaultBattleSpeedIndex];
    }

    public UnitInfo CreateUnit(string id, bool isPlayer) =>
        CreateUnit(
            blueprints.GetUnitBlueprintDataById(id)
                ?? throw new ContentException(Blueprints, 0, $"there is no unit \"{id}\""),
            isPlayer
        );

    public UnitInfo CreateUnit(UnitBlueprintData blueprint, bool isPlayer) =>
        new(blueprint.Id, blueprint, null, isPlayer);

    /// <summary>The figure that stands for a class of enemies in this location.</summary>
    public UnitInfo CreateStepUnit(ClassType type)
    {
        var location = BattleInfo.Needed().Location.Data;
        return CreateUnit(
            location.Skins.Find(s => s.Type == type)?.ViewId
                ?? throw new ContentException(
                    BalanceFile.PathOf(TrzaFilenames.WaveConfig),
                    0,
                    $"{location.ViewId} has no look for a {type}"
                ),
            false
        );
    }

    /// <summary>Enemies wear the looks of the location, but for one in which they could not fight.</summary>
    public void UpdateEnemySkeleton(LocationInfo location)
    {
        foreach (var unit in EnemyArmy.Needed().Units.Values)
        {
            var own = unit.Data.Needed().Data;
            if (
                location.Data.Skins.Find(s => s.Type == unit.MainClass) is not { } skin
                || looks.GetSkeleton(skin.ViewId) is not { } look
                || look == own.GetComponent<SkeletonAssetComponent>()?.Data
            )
                continue;
            if (UnitCheck.FindFault(own, look, data => new(data, looks, Scenes.Limbo)) is { } fault)
                DebugUtils.Error(nameof(BattleState), fault);
            else
                unit.SkeletonData = look;
        }
    }

    IUpgradeable? IBattleProperties.GetProperty(UnitPropertyKey key) => PropertiesInfo?.GetProperty(key);

    /// <summary>Once a battle: the first episode of the tutorial is complete long before its battle is.</summary>
    float ChooseEnemyActionCooldown() =>
        state.TutorialState.CompletedEpisodesCount == 0 ? maps.EnemyActionCooldownTutorial
        : state.ActivitiesState.Storyline.BattleCount < maps.AmountFirstBattle ? maps.FirstEnemyActionCooldown
        : maps.EnemyActionCooldown;

    /// <summary>What the opponent of the player's strength plays with.</summary>
    public DeckData ChooseEnemyDeck(int lead = 0)
    {
        if (state.TutorialState.CompletedEpisodesCount == 0)
            return decks.TutorialDeck;
        var row = Math.Max(0, decks.Decks.FindLastIndex(IsReached));
        return decks.Decks[Math.Min(row + lead, decks.Decks.Count - 1)];
    }

    bool IsReached(DeckData deck) => deck.Scores <= (arena.OrNull?.GetPlayerPoints() ?? 0);

    IEnumerable<UnitInfo> CreatePlayerInfos(IReadOnlyList<string> selectHeroes)
    {
        var known = new HashSet<string> { "" };
        for (var i = 0; i < selectHeroes.Count; i++)
        {
            if (!known.Add(selectHeroes[i]))
                continue;
            var unit = CreateUnit(selectHeroes[i], true);
            unit.AssignedLine = i;
            yield return unit;
        }
    }

    /// <summary>Both sides' castle has the player's look, and his upgrades but for those that are his own.</summary>
    UnitInfo CreateCastle(bool isPlayer)
    {
        var castle = CreatePlainCastle(isPlayer);
        castle.Upgrade = new(PropertiesInfo.Needed().Properties, isPlayer);
        return castle;
    }

    UnitInfo CreatePlainCastle(bool isPlayer)
    {
        var blueprint =
            blueprints.DefaultUnits.FirstOrDefault(u => u.MainClass == ClassType.Castle)
            ?? throw new ContentException(Blueprints, 0, "there is no castle among the default units");
        var castle = CreateUnit(blueprint, isPlayer);
        var own = state.MetaState.MetaPlayerState;
        castle.SkeletonData = looks.GetSkeleton(own.CastleSkeletonId);
        if (own.GetCastleUnit is { } person)
            castle.Crew = new(own.CastlePeopleSkeletonId, person);
        return castle;
    }

    void UpdateLocationObstacles(LocationInfo location)
    {
        state.ObstaclesState.RemoveAllObstacles();
        foreach (var (type, line, point) in ObstacleInfo.Placed(location.Data.Obstacles))
            state.ObstaclesState.AddObstacle(type, line, point, 0);
    }

    IEnumerable<ObstacleInfo> CreateObstacleInfos(WaveData wave) =>
        state
            .ObstaclesState.ObstaclesData.Select(o => (o.Type, o.Line, Point: o.SlotId))
            .Concat(ObstacleInfo.Placed(wave.Obstacle))
            .Select(o => CreateObstacle(o.Type, o.Line, o.Point));

    ObstacleInfo CreateObstacle(ObstacleType type, int line, int point)
    {
        var blueprint =
            blueprints.Obstacles.FirstOrDefault(o => o.Type == type)
            ?? throw new ContentException(Blueprints, 0, $"there is no obstacle {type}");
        return new(type, blueprint, line, point, blueprint.GetComponent<DestroyPriceComponent>()?.Value ?? 0);
    }
}
