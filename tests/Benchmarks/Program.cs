namespace Vendral.Benchmarks;

/// <summary>Something to measure. It is found by the name of its class, so a new one needs only its file.</summary>
interface IMeasurement
{
    void Run(Report report);
}

/// <summary>A measurement that can be narrowed by the options after its name.</summary>
interface ITakesOptions
{
    /// <summary>What is wrong with them; null for nothing.</summary>
    string? Read(string[] options);
}

/// <summary>Runs the measurements that are named, or all; fails when one misses its target.</summary>
static class Program
{
    static int Main(string[] words)
    {
        var names = words.TakeWhile(word => !word.StartsWith('-')).ToArray();
        var options = words[names.Length..];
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
                var measurement = (IMeasurement)Activator.CreateInstance(type)!;
                if (Read(options, measurement) is { } fault)
                {
                    Console.WriteLine(fault);
                    return 2;
                }
                measurement.Run(report);
            }
            catch (NoWindowException e)
            {
                report.Fail($"{e.Message} Try: LP_NO_RAST=1 xvfb-run -a dotnet run ...");
            }
        }
        return report.IsGood ? 0 : 1;
    }

    static string? Read(string[] options, IMeasurement measurement) =>
        measurement is ITakesOptions taker ? taker.Read(options)
        : options.Length > 0 ? "It takes no options."
        : null;

    static bool IsCalled(Type type, string name) => type.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase);
}
