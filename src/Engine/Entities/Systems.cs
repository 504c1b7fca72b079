using System.Reflection;

namespace Vendral.Engine;

/// <summary>A rule of the game, run once a frame. Its fields are filled before <see cref="Init"/>.</summary>
public interface ISystem
{
    void Init() { }

    void Run();
}

/// <summary>
/// Runs systems and other groups in the order of adding. Before the first <see cref="Init"/> every system gets the
/// world, the filters that its fields describe and the services it names.
/// </summary>
public sealed class Systems(World world, string? name = null) : ISystem, IDisposable
{
    readonly List<ISystem> entries = [];
    IReadOnlyDictionary<Type, object> services = new Dictionary<Type, object>();
    MainThread? main;

    /// <summary>Read when the group's turn comes: one that its own system switches off finishes its pass.</summary>
    public bool On { get; set; } = true;

    public string? Name => name;

    /// <summary>The group of that name among the entries.</summary>
    public Systems this[string name] =>
        entries.OfType<Systems>().FirstOrDefault(s => s.Name == name)
        ?? throw new ArgumentException($"There is no group of systems \"{name}\".");

    public Systems Add(ISystem system)
    {
        entries.Add(system);
        return this;
    }

    /// <summary>Takes the component from all entities when the pass comes to this place.</summary>
    public Systems RemoveEach<T>()
        where T : struct => Add(new Step(world.RemoveEach<T>));

    /// <summary>A field gets the first service whose type fits it.</summary>
    public void Inject(IReadOnlyDictionary<Type, object> services) => this.services = services;

    public void Init()
    {
        Fill(services);
        InitEntries();
    }

    /// <summary>One pass. What it completes for others goes on after it, in the next frame.</summary>
    public void Run()
    {
        main ??= Context.Current.Part<MainThread>();
        main.Hold();
        try
        {
            RunEntries();
        }
        finally
        {
            main.Release();
        }
    }

    public void Dispose()
    {
        foreach (var entry in entries)
            (entry as IDisposable)?.Dispose();
    }

    void InitEntries()
    {
        foreach (var entry in entries)
        {
            if (entry is Systems group)
                group.InitEntries();
            else
                entry.Init();
        }
    }

    void RunEntries()
    {
        foreach (var entry in entries)
        {
            if (entry is Systems group)
            {
                if (group.On)
                    group.RunEntries();
                continue;
            }
            try
            {
                entry.Run();
            }
            catch (Exception e)
            {
                Log.Error(entry.GetType().Name, e);
            }
        }
    }

    void Fill(IReadOnlyDictionary<Type, object> services)
    {
        foreach (var entry in entries)
        {
            if (entry is Systems group)
                group.Fill(services);
            else
                for (var type = entry.GetType(); type != null; type = type.BaseType)
                    foreach (var field in type.GetFields(Fields))
                        if (ValueOf(field, services) is { } value)
                            field.SetValue(entry, value);
        }
    }

    const BindingFlags Fields =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    object? ValueOf(FieldInfo field, IReadOnlyDictionary<Type, object> services)
    {
        if (field.FieldType == typeof(World))
            return world;
        if (field.FieldType == typeof(Filter))
            return field.GetCustomAttribute<WithAttribute>() is { } with
                ? world.Filter(with.Types, field.GetCustomAttribute<WithoutAttribute>()?.Types ?? [])
                : null;
        return services.FirstOrDefault(s => s.Key.IsAssignableTo(field.FieldType)).Value;
    }

    sealed class Step(Action run) : ISystem
    {
        public void Run() => run();
    }
}
