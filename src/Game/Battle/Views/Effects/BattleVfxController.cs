using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Brings effects and projectiles onto the field and takes them back.</summary>
public sealed class BattleVfxController : BaseController
{
    const int MostInstances = 160;

    PoolManager poolManager = null!;
    VfxPreloader vfxPreloader = null!;
    int instances;

    /// <summary>So much is in the air that the sparks of one more blow would not be seen.</summary>
    public bool IsCrowded => instances >= MostInstances;

    public override void Init()
    {
        poolManager = DI.Need<PoolManager>();
        vfxPreloader = DI.Need<BattlePreloadManager>().Vfx;
        DI.Add(this, "core");
    }

    /// <summary>Shows the look of a projectile. It stands still until a task of its own sends it off.</summary>
    public ProjectileController CreateProjectile(Entity entity)
    {
        var node = Spawn(vfxPreloader.Projectile, entity.Get<Position>(), Node);
        node.Shift = entity.Try<Invoker>(out var shooter) ? shooter.Entity.Shift() : default;
        var controller = new ProjectileController(
            node.Need<ProjectileMoveController>(),
            node.Need<ProjectileViewController>()
        );
        controller.View.Init(entity, this);
        entity.Set(controller);
        return controller;
    }

    /// <summary>Plays an effect by itself. No entity where nothing has the key.</summary>
    public Entity CreateVfx(VfxKey key, Vector2 position, World world) =>
        vfxPreloader.GetPrefabByKeys(key) is { } template ? CreateEffect(template, position, world) : default;

    /// <summary>Plays an effect by itself.</summary>
    public Entity CreateEffect(string asset, Vector2 position, World world) =>
        CreateEffect(vfxPreloader.GetPrefab(asset), position, world);

    /// <summary>Plays an effect by itself, where a unit is seen.</summary>
    public Entity CreateEffect(string asset, Entity unit) => CreateEffect(asset, unit.SeenAt(), unit.World);

    /// <summary>Plays an effect until it is over.</summary>
    /// <param name="effect">Goes with it.</param>
    /// <param name="parent">What it hangs on, like <see cref="IUnitViewController.RenderRoot"/>.</param>
    public IProjectileFxController Play(string asset, Entity effect, Vector2 position, Node? parent = null)
    {
        var controller = Spawn(asset, position, parent ?? Node).Need<IProjectileFxController>();
        controller.InjectPlay(effect);
        return controller;
    }

    /// <summary>Something of the same pools that does not play by itself.</summary>
    public Node Spawn(string asset, Vector2 position, Node parent) =>
        Spawn(vfxPreloader.GetPrefab(asset), position, parent);

    public void ReleaseInstance(Node instance)
    {
        instances--;
        if (!instance.Gone)
            poolManager.ReleaseObject(instance);
    }

    Entity CreateEffect(Node template, Vector2 position, World world)
    {
        var effect = world.CreateEntity(EntityType.Battle);
        effect.Set<Position>(position);
        Spawn(template, position, Node).Need<IProjectileFxController>().InjectPlay(effect);
        return effect;
    }

    Node Spawn(Node template, Vector2 position, Node parent)
    {
        instances++;
        return poolManager.SpawnObject(template, position, 0, parent);
    }
}
