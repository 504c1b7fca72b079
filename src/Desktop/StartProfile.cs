using System.Runtime;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;

namespace Vendral.Desktop;

/// <summary>
/// Lets another core compile the code that the last start needed, before this one comes to it. A damaged list of that
/// code would crash the runtime, so it counts only together with its digest.
/// </summary>
sealed class StartProfile : IDisposable
{
    public const string Profile = "start.profile";
    const string Digest = "start.profile.digest";

    readonly FileStore files;

    /// <summary>What is published, in one file, was compiled before.</summary>
    public static bool IsOfUse =>
        RuntimeFeature.IsDynamicCodeCompiled && File.Exists(Path.Combine(AppContext.BaseDirectory, "Vendral.dll"));

    public StartProfile(string folder)
    {
        files = new(folder);
        Files.Try(
            nameof(StartProfile),
            () =>
            {
                if (!Hash().SequenceEqual(files.Read(Digest) ?? []))
                    files.Delete(Profile);
                ProfileOptimization.SetProfileRoot(folder);
                ProfileOptimization.StartProfile(Profile);
            }
        );
    }

    public void Dispose() =>
        Files.Try(
            nameof(StartProfile),
            () =>
            {
                // ends the recording, which the runtime writes at once
                ProfileOptimization.StartProfile(null);
                files.Write(Digest, Hash());
                files.MakePrivate();
            }
        );

    byte[] Hash() => SHA256.HashData(files.Read(Profile) ?? []);
}
