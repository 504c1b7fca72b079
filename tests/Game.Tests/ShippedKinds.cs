using System.Runtime.CompilerServices;
using Vendral.Clans;

namespace Vendral.Game.Tests;

static class ShippedKinds
{
    /// <summary>The shipped content names a feature of the clans, and files can name only classes that are loaded.</summary>
    [ModuleInitializer]
    internal static void Load() => RuntimeHelpers.RunClassConstructor(typeof(ClansContent).TypeHandle);
}
