using System.Diagnostics;
using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Makes ready what a battle will show and sound, so that nothing is built, baked or rendered in it. It begins while
/// the player is in the hub; behind the curtain only what he changed since is left to do. Found in the root "core".
/// </summary>
public sealed class BattlePreloadController : BaseController
{
    /// <summary>Seconds in which only the hub's own pictures are baked.</summary>
    const float HeadStart = 0.5f;

    /// <summary>Seconds, at most.</summary>
    const float RehearsalTime = 2;

    /// <summary>Seconds. What was not seen for longer belongs to closed screens and not to the main menu.</summary>
    const float Recent = 20;

    /// <summary>Of one frame; the rest of the work waits for the next.</summary>
    static readonly TimeSpan idleShare = TimeSpan.FromMilliseconds(4);

    /// <summary>The same behind the curtain, where little else goes on.</summary>
    static readonly TimeSpan hiddenShare = TimeSpan.FromMilliseconds(10);

    readonly LazyInject<GameState> gameState = new();
    readonly LazyInject<IConfigsProvider> configs = new();
    readonly LazyInject<LocationsController> locations = new();
    readonly LazyInject<CamerasController> cameras = new();
    readonly CodePreloader code = Context.Current.Part<CodePreloader>();
    readonly PagePreloader pages = Context.Current.Part<PagePreloader>();
    BlueprintsPreloader blueprints = null!;
    BattlePreloadManager preloadManager = null!;
    IReadOnlyList<Task> loading = [];
    DrawingNotes? baking;

    /// <summary>
    /// How much of the next battle is ready, from 0 to 1. What the rehearsal showed takes about as long as all before it.
    /// </summary>
    public float Progress =>
        (loading.Count(work => work.IsCompleted) / Math.Max(1f, loading.Count) + (baking?.Baked ?? 0)) / 2;

    BattleState BattleState => gameState.Value.BattleState;

    public override void Init()
    {
        preloadManager = new();
        blueprints = new(configs.Value.GetConfig<BlueprintsConfig>().Needed());
        DI.Add(this, "core");
        if (!Device.HasWindow || DI.Get<IRouter>("core") is not { } router)
            return;
        var screens = router.CurrentRout.Select(rout => rout?.Data.Id);
        Own(
            screens
                .Where(id => id == (string?)RoutKeys.Hub.hubBattlePage)
                .Subscribe(_ => PreloadNextBattle(router).Forget())
        );
        // behind the curtain
        Own(
            screens
                .DistinctUntilChanged()
                .Where(id => id == (string?)RoutKeys.Battle.main && router.IsLoadingActive)
                .Subscribe(_ => Sweep())
        );
    }

    /// <summary>For the battle that is described. What cannot be loaded fails it.</summary>
    public async Task Preload()
    {
        pages.Stop();
        var battle = BattleState.BattleInfo.Needed();
        List<UnitInfo> units =
        [
            .. BattleState.PlayerArmy.Needed().Units.Values,
            .. from unit in BattleState.PlayerArmy.Needed().Units.Values
            from summoned in unit.Data.Needed().Data.GetSummons()
            select BattleState.CreateUnit(summoned, true),
            .. BattleState.ForeseeGifts(battle.Location, battle.CurrentWave),
            .. BattleState.EnemyArmy.Needed().Units.Values,
            .. battle.WaveData.Steps.Where(s => s.Count > 0).Select(s => BattleState.CreateStepUnit(s.Type)),
            .. BattleState.Obstacles.Select(o => o.AsUnitInfo()),
        ];
        var notes = await Preload(battle.Location.Data, battle.CurrentWave, units, warmsUp: true);
        var ui = configs.Value.GetConfig<UiConfig>().Needed();
        ui.EndBattleScreenConfig.Preload();
        ui.BattleRewardConfig.Preload();
        ui.WaveContainerConfig.Preload();
        if (notes != null)
            await RehearseDrawing(notes);
    }

    /// <summary>The part of it that needs no curtain.</summary>
    public Task PreloadPictures(LocationInfo location)
    {
        var deck = gameState.Value.SlotsState.HeroesSlots.ConvertAll(slot => slot.Key);
        var units = BattleState.ForeseeUnits(location, deck);
        return Preload(location.Data, location.SelectedWave, units, warmsUp: false);
    }

    /// <summary>
    /// Gives back what loading or fighting has left behind, so that no collection of it falls into a battle, and the main
    /// menu does not come on top of it.
    /// </summary>
    public static void Sweep()
    {
        if (!Device.HasWindow)
            return;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        NativeHeap.Trim();
    }

    async Task RehearseDrawing(DrawingNotes notes)
    {
        Styles.ForgetUnseen(Recent);
        Painter.ForgetSpares();
        Painter.Gather();
        var rehearsal = Node.Add(new DrawingRehearsal(notes.Layers));
        await Painter.Whole(RehearsalTime);
        rehearsal.Remove();
    }

    async Task PreloadNextBattle(IRouter router)
    {
        await Until(() => !router.IsLoadingActive);
        await Seconds(HeadStart, Loop.Real);
        if (!DI.Need<BattleManager>().IsBattle && BattleState.BattleInfo == null)
            await PreloadPictures(gameState.Value.ActivitiesState.Storyline.CurrentLocation);
        await pages.Preload(router);
    }

    /// <param name="warmsUp">The units rehearse while their pictures are still being baked.</param>
    /// <returns>What the rehearsal has shown, for the window as it was when this began; null without one.</returns>
    async Task<DrawingNotes?> Preload(LocationData location, int wave, IReadOnlyList<UnitInfo> units, bool warmsUp)
    {
        var rehearsal = Device.HasWindow ? code.Preload() : null;
        List<Task> work = rehearsal == null ? [] : [rehearsal];
        (loading, baking) = (work, null);
        var share = warmsUp ? hiddenShare : idleShare;
        Func<Task> nextFrame = warmsUp ? NextFrame : () => Painter.NextPicture();
        var busy = Stopwatch.StartNew();
        foreach (var step in Steps(location, wave, units))
        {
            work.Add(step);
            if (!Device.HasWindow || busy.Elapsed < share)
                continue;
            await nextFrame();
            busy.Restart();
        }
        if (warmsUp)
            work.Add(blueprints.Preload(units));
        await Task.WhenAll(work);
        if (rehearsal == null)
            return null;
        // and what the screens of the rehearsal showed
        var notes = baking = await rehearsal;
        await notes.Bake(share, nextFrame, isSure: true);
        return notes;
    }

    /// <summary>Each loads one thing and answers what other threads still do for it; without a window that is nothing.</summary>
    IEnumerable<Task> Steps(LocationData location, int wave, IReadOnlyList<UnitInfo> units)
    {
        var pictures = Device.HasWindow ? new StagePictures(cameras.Value.PixelsPerUnit) : null;
        var stage = locations.Value.GetLocation(location.ViewId, wave);
        locations.Value.KeepOnly(stage);
        yield return pictures?.Prepare(stage.Node) ?? Task.CompletedTask;

        var skeletons = preloadManager.Skeletons;
        var cast = units.SelectMany(skeletons.GetSkeletonsData, (unit, look) => (Unit: unit, Look: look)).ToList();
        skeletons.Unload(cast.Select(role => role.Look.Id));
        foreach (var (unit, look) in cast)
        {
            var info = skeletons.GetSkeletonViewInfo(look, unit.ObstacleInfo?.Type);
            var skin = unit.ObstacleInfo is { } obstacle
                ? SkeletonViewInfo.GetSkinName(obstacle.Type, stage.Type)
                : info.GetSkinName(unit.IsPlayer);
            yield return pictures?.Prepare(info, skin) ?? Task.CompletedTask;
            yield return pictures?.Prepare(info.Prefab) ?? Task.CompletedTask;
        }

        foreach (var effect in preloadManager.Vfx.PreloadPresets())
            yield return pictures?.Prepare(effect) ?? Task.CompletedTask;
        preloadManager.DamageInfos.Preload();

        foreach (var preset in configs.Value.GetConfig<FXConfig>().Needed().Presets.Where(p => p is not IPreloadable))
            yield return Assets.Prepare(preset.FXContainers.SelectMany(container => container.Assets));
    }
}
