using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Brings effects and projectiles onto the field and takes them back.</summary>
public sealed class BattleVfxController : BaseController
{
    readonly Dictionary<string, Node> templates = [];
    PoolManager poolManager = null!;
    PrepoolConfig prepoolConfig = null!;
    BattleConfig battleConfig = null!;
    FXConfig fxConfig = null!;

    /// <summary>The numbers that the battle screen lets rise.</summary>
    public DamageInfoPreloader DamageInfos { get; private set; } = null!;

    public override void Init()
    {
        var configs = DI.Get<IConfigsProvider>("core")!;
        prepoolConfig = configs.GetConfig<PrepoolConfig>()!;
        battleConfig = configs.GetConfig<BattleConfig>()!;
        fxConfig = configs.GetConfig<FXConfig>()!;
        poolManager = DI.Get<PoolManager>("core")!;
        DamageInfos = new(battleConfig);
        DI.Add(this, "core");
    }

    /// <summary>Fills the pools, so that nothing is built during a battle.</summary>
    public void Preload()
    {
        DamageInfos.Preload();
        GetTemplate(battleConfig.ProjectileAsset, prepoolConfig.ProjectilesCount);
        foreach (var preset in fxConfig.Presets.OfType<IPreloadable>())
        foreach (var container in preset.FXContainers)
        foreach (var asset in container.Assets)
            GetTemplate(asset, prepoolConfig.VfxCount);
    }

    /// <summary>Shows the look of a projectile. It stands still until a task of its own sends it off.</summary>
    public ProjectileView CreateProjectile(Entity entity)
    {
        var view = Spawn(battleConfig.ProjectileAsset, entity.Get<Position>(), Node).Get<ProjectileView>()!;
        view.Init(entity, this);
        entity.Set(new ProjectileController(view));
        return view;
    }

    /// <summary>Plays an effect by itself. No entity where nothing has the key.</summary>
    public Entity CreateVfx(VfxKey key, Vector2 position, World world) =>
        fxConfig.GetVFXPreset(key)?.Asset is { } asset ? CreateEffect(asset, position, world) : default;

    /// <summary>Plays an effect by itself.</summary>
    public Entity CreateEffect(string asset, Vector2 position, World world)
    {
        var effect = world.CreateEntity(EntityType.Battle);
        effect.Set<Position>(position);
        Play(asset, effect, position);
        return effect;
    }

    /// <summary>Plays an effect until it is over.</summary>
    /// <param name="effect">Goes with it.</param>
    /// <param name="parent">What it hangs on, like <see cref="IUnitViewController.RenderRoot"/>.</param>
    public IProjectileFxController Play(string asset, Entity effect, Vector2 position, Node? parent = null)
    {
        var controller = Spawn(asset, position, parent ?? Node).Get<IProjectileFxController>()!;
        controller.InjectPlay(effect);
        return controller;
    }

    /// <summary>Something of the same pools that does not play by itself.</summary>
    public Node Spawn(string asset, Vector2 position, Node parent) =>
        poolManager.SpawnObject(GetTemplate(asset, 1), position, 0, parent);

    public void ReleaseInstance(Node instance)
    {
        if (!instance.Gone)
            poolManager.ReleaseObject(instance);
    }

    Node GetTemplate(string asset, int count)
    {
        if (!templates.TryGetValue(asset, out var template))
        {
            templates[asset] = template = Templates.Build(asset, Scenes.Limbo);
            poolManager.WarmPool(template, count);
        }
        return template;
    }
}
