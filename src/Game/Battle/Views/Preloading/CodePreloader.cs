using System.Reflection;
using System.Runtime.CompilerServices;
using Vendral.GameCore;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// Has the code of a battle compiled before the first one, on other threads. Left to its first use, the first card, blow
/// and fall would each hold up a frame.
/// </summary>
public sealed class CodePreloader
{
    const BindingFlags Declared =
        BindingFlags.DeclaredOnly
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.Instance
        | BindingFlags.Static;

    /// <summary>Of all else, a battle uses only what its rehearsal does; the rest would take memory for nothing.</summary>
    static readonly string[] namespaces =
    [
        "Vendral.Engine",
        "Vendral.GameCore.Core",
        "Vendral.GameCore.UI",
        "Vendral.Game.Battle",
        "Vendral.Game.Meta.Upgrades",
        "Vendral.Game.UI.Battle",
        "Vendral.Game.UI.Shared",
        "Vendral.Game.UI.Tutorial",
    ];

    Task? warmUp;

    /// <summary>
    /// Plays a battle in a game of its own, which only the whole program can start. Generic code is compiled anew for
    /// each type that it serves, and only playing tells for which.
    /// </summary>
    public Action<DrawingNotes, Vector2, string> Rehearse { get; set; } = (_, _, _) => { };

    /// <summary>What it has shown, once <see cref="Preload"/> has ended.</summary>
    public DrawingNotes Notes { get; } = new();

    /// <summary>Begins with the first call; all end with that.</summary>
    public Task Preload() => warmUp ??= WarmUp();

    async Task WarmUp()
    {
        try
        {
            var (window, language) = (Screen.Size * Screen.Sharpness, VNGC.Localization.CurrentLanguageCode);
            await Task.WhenAll(OnOwnThread(() => Rehearse(Notes, window, language)), OnOwnThread(Compile));
        }
        catch (Exception e)
        {
            // a battle can do without
            Log.Error(nameof(CodePreloader), e);
        }
    }

    static Task OnOwnThread(Action work) =>
        Task.Factory.StartNew(work, default, TaskCreationOptions.LongRunning, TaskScheduler.Default);

    static void Compile()
    {
        var methods =
            from assembly in new[] { typeof(CodePreloader).Assembly, typeof(IRouter).Assembly, typeof(Loop).Assembly }
            from type in assembly.GetTypes()
            where namespaces.Any(name => type.Namespace?.StartsWith(name, StringComparison.Ordinal) == true)
            from method in type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared))
            where !method.ContainsGenericParameters && method.GetMethodBody() != null
            select method;
        foreach (var method in methods)
        {
            // a virtual method is passed over as long as nobody has asked for its address
            method.MethodHandle.GetFunctionPointer();
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
    }
}
