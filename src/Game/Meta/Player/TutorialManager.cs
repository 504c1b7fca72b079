using R3;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Meta.Player;

/// <summary>
/// Stands between the screens and whoever leads the player through the tutorial: they tell what happens and what he
/// answers. Found in the root "core".
/// </summary>
public sealed class TutorialManager
{
    readonly Subject<TutorialTriggerKey> onTrigger = new();
    readonly Subject<Unit> onApplyStep = new();
    readonly Subject<Unit> onCancelStep = new();

    public TutorialManager()
    {
        DI.Add(this, "core");
        DebugUtils.Log(nameof(TutorialManager), "Initialized");
    }

    /// <summary>Something that a step may wait for.</summary>
    public Observable<TutorialTriggerKey> OnTrigger => onTrigger;

    /// <summary>The player did what the step asks.</summary>
    public Observable<Unit> OnApplyStep => onApplyStep;

    /// <summary>He wants no tutorial.</summary>
    public Observable<Unit> OnCancelStep => onCancelStep;

    public void StartTrigger(TutorialTriggerKey key) => onTrigger.OnNext(key);

    public void ApplyStep() => onApplyStep.OnNext(Unit.Default);

    public void CancelStep() => onCancelStep.OnNext(Unit.Default);
}
