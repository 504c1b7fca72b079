using Vendral.GameCore.Core;

namespace Vendral.Game.Blueprints;

/// <summary>What authors write to describe one thing of the battle. Nothing changes it while the game runs.</summary>
[Kind(Suffix = "BlueprintData", List = "components")]
public abstract class BlueprintData : ScriptableEntity
{
    public IReadOnlyList<OverrideData> Overrides { get; init; } = [];

    public abstract T? GetComponent<T>()
        where T : Component;

    public abstract IEnumerable<T> GetComponents<T>()
        where T : Component;

    public OverridesContainer CreateOverrides() => new(Overrides);
}

public abstract class BlueprintData<TComponent> : BlueprintData
    where TComponent : Component
{
    /// <summary>In the order in which they are set up.</summary>
    public IReadOnlyList<TComponent> Components { get; init; } = [];

    public override T? GetComponent<T>()
        where T : class => GetComponents<T>().FirstOrDefault();

    public override IEnumerable<T> GetComponents<T>() => Components.OfType<T>();
}

/// <summary>
/// Authored data with the overrides that hold where it is used. It makes any number of things and keeps nothing of
/// them.
/// </summary>
public abstract class Blueprint<TData, TComponent>
    where TData : BlueprintData<TComponent>
    where TComponent : Component
{
    protected Blueprint(TData data, OverridesContainer? otherOverrides)
    {
        Data = data;
        Overrides = data.CreateOverrides();
        Overrides.SetOverrides(otherOverrides);
    }

    public TData Data { get; }
    public OverridesContainer Overrides { get; }
    public string Id => Data.Id;
    public string Title => Data.Title;
    public IReadOnlyList<TComponent> Components => Data.Components;
}

public abstract class EcsBlueprintData : BlueprintData<EcsComponent>;

/// <summary>Puts components on an entity, in their order.</summary>
public abstract class EcsBlueprint<TData>(TData data, OverridesContainer? otherOverrides)
    : Blueprint<TData, EcsComponent>(data, otherOverrides)
    where TData : EcsBlueprintData
{
    public virtual void SetupEntity(Entity entity, World world)
    {
        foreach (var component in Components)
            component.Create(entity, Overrides);
    }

    public T? GetComponent<T>()
        where T : Component => Data.GetComponent<T>();
}
