using System.Reflection;

namespace Vendral.GameCore.UI;

/// <summary>
/// Names the screens of one subject, from its pages to the items of its chats. Such a class lies beside its views and is
/// found by itself, so no common list has to be changed for a new screen.
/// </summary>
public interface ISubjectScreens
{
    void AddTo(ScreenTables tables);
}

/// <summary>Which template shows which screen, as all subjects have said it.</summary>
public sealed class ScreenTables
{
    readonly List<(ScreenRow Row, string File)> rows = [];
    readonly HashSet<Assembly> known = [];
    string adding = "";

    public static ScreenTables Current => Context.Current.Part<ScreenTables>();

    /// <summary>The classes of all subjects that can have instances.</summary>
    public IEnumerable<Type> Classes => known.SelectMany(a => a.GetTypes()).Where(type => !type.IsAbstract);

    /// <summary>Takes the rows of every subject in an assembly.</summary>
    public void Know(Assembly assembly)
    {
        if (!known.Add(assembly))
            return;
        foreach (var type in assembly.GetTypes())
            if (!type.IsAbstract && type.IsAssignableTo(typeof(ISubjectScreens)))
                Add((ISubjectScreens)Activator.CreateInstance(type, nonPublic: true).Needed());
    }

    public void Add(ISubjectScreens subject)
    {
        adding = $"{subject.GetType().Name}.cs";
        subject.AddTo(this);
        adding = "";
    }

    public void Add(ScreenRow row) => rows.Add((row, adding));

    /// <summary>One table, in the order in which its rows came.</summary>
    public IEnumerable<T> Rows<T>()
        where T : ScreenRow => rows.Select(r => r.Row).OfType<T>();

    public IEnumerable<Fault> Faults()
    {
        foreach (var (index, (row, file)) in rows.Index())
        {
            if (row.FindFault() is { } fault)
                yield return new(file, 0, $"{row.Name}: {fault}");
            var first = rows.FindIndex(0, index, earlier => earlier.Row.Hides(row));
            if (first >= 0)
                yield return new(file, 0, $"{row.Name} has a row in {rows[first].File} already");
        }
    }
}

/// <summary>A view with its template.</summary>
/// <param name="Name">What it shows, such as "fragment Settings".</param>
/// <param name="View">The class at the root of the template.</param>
public record ScreenRow(string Name, string Template, Type View)
{
    /// <summary>A later row would never be reached because of this one.</summary>
    public virtual bool Hides(ScreenRow later) => later.Name == Name;

    /// <summary>Fails without leaving a stand-in on the screen.</summary>
    public T Build<T>(Node? parent)
        where T : Component =>
        TryBuild(parent, out var fault) as T ?? throw new InvalidOperationException($"{Name}: {fault}");

    /// <summary>Null where the template exists and fits.</summary>
    public string? FindFault()
    {
        if (TryBuild(Scenes.Limbo, out var fault) is not { } view)
            return fault;
        var misfit = FindMisfit(view);
        view.Node.Destroy();
        return misfit;
    }

    /// <summary>What is wrong with a view although it is of the right class.</summary>
    protected virtual string? FindMisfit(Component view) => null;

    Component? TryBuild(Node? parent, out string fault)
    {
        fault = $"there is no template \"{Template}\"";
        if (Assets.Find(Template, ".xml") == null)
            return null;
        var node = Templates.Build(Template, parent);
        fault = $"\"{Template}\" has no {View.Name} at its root";
        var view = node.Components.FirstOrDefault(View.IsInstanceOfType);
        if (view == null)
            node.Destroy();
        return view;
    }
}
