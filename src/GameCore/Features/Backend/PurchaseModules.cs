using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The ways to pay, and the player's choice among them.</summary>
/// <param name="ask">Lets him choose; null where he turns back.</param>
public sealed class PurchaseModules(State state, Func<Task<PurchaseModuleType?>> ask)
{
    Task<bool>? choice;

    /// <summary>A choice has ended, also one that changed nothing.</summary>
    public event Block? OnSelectedPurchaseModuleChanged;

    public IReadOnlyList<PurchasesModule> All { get; } = [.. state.Modules.OfType<PurchasesModule>()];

    /// <summary>Where the chosen one does not work, the other becomes the chosen one. Null without any.</summary>
    public PurchasesModule? Selected
    {
        get
        {
            var chosen = Find(state.SelectedPurchaseModule);
            var module = chosen is { Initialized: true }
                ? chosen
                : All.FirstOrDefault(other => other != chosen) ?? chosen;
            state.SelectedPurchaseModule = module?.Type ?? state.SelectedPurchaseModule;
            return module;
        }
    }

    /// <summary>Fails only when no module works.</summary>
    public async Task<AsyncResult> Initialize(IReadOnlyList<PurchaseTRZAItem> items, string playerId)
    {
        var results = await Task.WhenAll(All.Select(module => module.Initialize(items, playerId, isRepeated: false)));
        return results.Any(result => result.Success) ? default : FailCode.Common.With(null);
    }

    /// <summary>
    /// Asks where there is a choice; without force only until the player has made one. False when he has turned back.
    /// </summary>
    public Task<bool> OnTryToSelectPurchaseModule(bool force)
    {
        if (All.Count < 2 || !force && state.PurchaseModuleWasSelected)
            return Task.FromResult(true);
        return choice is { IsCompleted: false } ? choice : choice = Choose();
    }

    async Task<bool> Choose()
    {
        if (await ask() is not { } chosen)
            return false;
        var module = Find(chosen);
        if (module != null && (module.Initialized || (await module.Initialize([], "", isRepeated: true)).Success))
            (state.PurchaseModuleWasSelected, state.SelectedPurchaseModule) = (true, module.Type);
        OnSelectedPurchaseModuleChanged.SafeInvoke();
        return true;
    }

    PurchasesModule? Find(PurchaseModuleType type) => All.FirstOrDefault(module => module.Type == type);
}

/// <summary>Asks by which way the player wants to pay.</summary>
/// <param name="onModuleSelected">Gets null where he turns back.</param>
public sealed class PurchaseModuleSelectAlert(Block<PurchaseModuleType?> onModuleSelected) : Alert
{
    public Block<PurchaseModuleType?> OnModuleSelected => onModuleSelected;
}
