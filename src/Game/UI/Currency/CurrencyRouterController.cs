using R3;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Currency;

/// <summary>Remembers which screens were on top lately.</summary>
public sealed class CurrencyRouterController : IDisposable
{
    const int Kept = 10;

    readonly LiveList<Type> history = new();
    readonly IDisposable following;

    public CurrencyRouterController() =>
        following = DI.Need<IRouter>().CurrentRout.Subscribe(rout => UpdateHistory(rout?.GetType()));

    /// <summary>Their classes, the newest last.</summary>
    public LiveList<Type> History => history;

    public void Dispose() => following.Dispose();

    void UpdateHistory(Type? rout)
    {
        if (rout == null)
            return;
        history.Add(rout);
        if (history.Count > Kept)
            history.RemoveAt(0);
    }
}
