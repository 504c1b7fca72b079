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

    (Vector2 Window, string Language) present;
    Task<DrawingNotes>? rehearsal;
    Task? compiling;

    /// <summary>
    /// Plays a battle in a game of its own, which only the whole program can start. Generic code is compiled anew for
    /// each type that it serves, and only playing tells for which.
    /// </summary>
    public Action<DrawingNotes, Vector2, string> Rehearse { get; set; } = (_, _, _) => { };

    /// <summary>
    /// Begins with the first call, and all end with that; only another window or language needs a new rehearsal. Answers
    /// what it has shown.
    /// </summary>
    public Task<DrawingNotes> Preload()
    {
        var wanted = (Screen.Size * Screen.Sharpness, VNGC.Localization.CurrentLanguageCode);
        if (rehearsal != null && present == wanted)
            return rehearsal;
        present = wanted;
        return rehearsal = WarmUp(present.Window, present.Language);
    }

    async Task<DrawingNotes> WarmUp(Vector2 window, string language)
    {
        var notes = new DrawingNotes();
        try
        {
            compiling ??= RuntimeFeature.IsDynamicCodeCompiled ? OnOwnThread(Compile) : Task.CompletedTask;
            await Task.WhenAll(OnOwnThread(() => Rehearse(notes, window, language)), compiling);
        }
        catch (Exception e)
        {
            // a battle can do without
            Log.Error(nameof(CodePreloader), e);
        }
        return notes;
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
