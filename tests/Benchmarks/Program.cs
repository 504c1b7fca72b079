namespace Vendral.Benchmarks;

/// <summary>Something to measure. It is found by the name of its class, so a new one needs only its file.</summary>
interface IMeasurement
{
    void Run(Report report);
}

/// <summary>Runs the measurements that are named, or all; fails when one misses its target.</summary>
static class Program
{
    static int Main(string[] names)
    {
        var all = typeof(Program)
            .Assembly.GetTypes()
            .Where(t => t.IsClass && t.IsAssignableTo(typeof(IMeasurement)))
            .OrderBy(t => t.Name)
            .ToList();
        if (!names.All(name => all.Any(t => IsCalled(t, name))))
        {
            Console.WriteLine($"There are: {string.Join(", ", all.Select(t => t.Name))}. Without a name all run.");
            return 2;
        }
        var report = new Report();
        foreach (var type in all.Where(t => names.Length == 0 || names.Any(name => IsCalled(t, name))))
        {
            Console.WriteLine(type.Name);
            try
            {
                ((IMeasurement)Activator.CreateInstance(type)!).Run(report);
            }
            catch (NoWindowException e)
            {
                report.Fail($"{e.Message} Try: LP_NO_RAST=1 xvfb-run -a dotnet run ...");
            }
        }
        return report.IsGood ? 0 : 1;
    }

    static bool IsCalled(Type type, string name) => type.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase);
}
