using System.Diagnostics;

namespace Vendral.Benchmarks;

/// <summary>A player's folder that is thrown away afterwards, and processes that play in it.</summary>
sealed class Home : IDisposable
{
    /// <summary>Tells such a process where the folder is.</summary>
    const string Variable = "VENDRAL_BENCHMARK_HOME";

    public string User { get; } = Directory.CreateTempSubdirectory("vendral").FullName;

    /// <summary>The folder that this process was started for; null in the one that measures.</summary>
    public static string? Given => Environment.GetEnvironmentVariable(Variable);

    /// <summary>Starts this program once more, for one measurement, which finds the folder as <see cref="Given"/>.</summary>
    public Process StartAgain(IMeasurement measurement) =>
        Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, [measurement.GetType().Name])
            {
                Environment = { [Variable] = User },
                RedirectStandardOutput = true,
            }
        )!;

    public void Dispose() => Directory.Delete(User, recursive: true);
}
