using System.Runtime.InteropServices;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

[Kind(Suffix = "EffectComponent")]
public abstract class EffectComponent : TaskComponent<EffectTask>;

public abstract class EffectComponent<TEffectTask> : EffectComponent
    where TEffectTask : EffectTask
{
    public sealed override EffectTask Create(OverridesContainer? overrides) => CreateTask(overrides);

    protected abstract TEffectTask CreateTask(OverridesContainer? overrides);
}

/// <summary>
/// Changes a target for a while. One task serves all targets of its skill at once, so what it did to each is kept with
/// <see cref="Keep"/> and taken back exactly so, whatever upgrades changed meanwhile.
/// </summary>
public abstract class EffectTask : Blueprints.Task
{
    /// <summary>False when the effect cannot act here, and what was applied with it goes, too.</summary>
    /// <param name="effectEntity">This one application, with its time.</param>
    public abstract bool Apply(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world);

    /// <summary>The target may be gone; what the effect changed elsewhere is still to be taken back.</summary>
    public abstract void Revoke(Entity target, Entity invoker, Entity skill, Entity effectEntity, World world);

    /// <summary>Remembers what this application added.</summary>
    protected void Keep(Entity effectEntity, float amount) => effectEntity.Get<KeptAmounts>().Set(this, amount);

    /// <summary>What it added; null when this application changed nothing.</summary>
    protected float? Kept(Entity effectEntity) =>
        effectEntity.Try<KeptAmounts>(out var amounts) ? amounts.Get(this) : null;

    struct KeptAmounts : IReset<KeptAmounts>
    {
        List<(EffectTask Task, float Amount)>? amounts;

        public void Set(EffectTask task, float amount) =>
            (amounts ??= Array.Empty<(EffectTask, float)>().ToListPool()).Add((task, amount));

        public readonly float? Get(EffectTask task)
        {
            foreach (var kept in CollectionsMarshal.AsSpan(amounts))
                if (kept.Task == task)
                    return kept.Amount;
            return null;
        }

        static void IReset<KeptAmounts>.Reset(ref KeptAmounts kept) => kept.amounts.ReleaseListPool();
    }
}

public sealed class EffectTasksContainer : TasksContainer<EffectTask>;
