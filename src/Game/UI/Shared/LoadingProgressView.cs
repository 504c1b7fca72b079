using R3;
using Vendral.Game.Battle.Views;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.Game.UI.Shared;

/// <summary>
/// The bar and the tips while the game starts. The tips are the texts LOADING_TIP_1, LOADING_TIP_2, …; none comes again
/// before all were seen.
/// </summary>
public sealed class LoadingProgressView : Component
{
    const float StepTime = 3;
    const float FadeTime = .5f;
    const float TipTime = 2;

    readonly Panel progressSlider = null!;
    readonly UIText progressText = null!;

    /// <summary>How much of the bar belongs to the battle into which a newcomer's start leads.</summary>
    readonly float battleShare;

    /// <summary>Stands there for good where there are no tips.</summary>
    readonly string defaultLocalizeKey = "LOADING";

    readonly LazyInject<BattlePreloadController> battle = new();
    IInitializationProgress? steps;

    /// <summary>What the battle has of the bar: all that was left when the last step of the start was done.</summary>
    float? battlePart;

    /// <summary>
    /// Before the save is read it is known only of a first start. A player may have left his first battle, too.
    /// </summary>
    static bool LeadsIntoBattle =>
        (DInjector.HasRootWithTag("core") ? DI.Get<GameState>("core") : null)?.TutorialState.IsBeforeFirstBattle
        ?? VNGC.Features.GetFeature<SaveFeature>()?.SaveManager is { IsFirstLaunch: true };

    protected override void Started()
    {
        if (Node.Find<IInitializationProgress>() is not { } start)
            return;
        steps = start;
        Own(start.RecentInitializationEvent.Subscribe(ShowStep));
        ShowTips(start).Forget();
    }

    protected override void Update()
    {
        if (steps?.RecentInitializationEvent.Value != InitializationEvent.GameInitialized || !LeadsIntoBattle)
            return;
        Tween.Stop(progressSlider);
        battlePart ??= 1 - progressSlider.Share;
        progressSlider.Share = Math.Max(progressSlider.Share, 1 - battlePart.Value * (1 - battle.Value.Progress));
    }

    /// <summary>Each step has its tenth of the start's share, which fills slowly for as long as it lasts.</summary>
    void ShowStep(InitializationEvent? step)
    {
        if (step is not { } now)
            return;
        Tween.Stop(progressSlider);
        var tenth = (LeadsIntoBattle ? 1 - battleShare : 1) / 10;
        // before the save was opened nobody knew of the battle
        progressSlider.Share = Math.Max(progressSlider.Share, (int)now * tenth);
        Tween
            .To(
                progressSlider,
                () => progressSlider.Share,
                s => progressSlider.Share = s,
                Math.Max(progressSlider.Share, Math.Min(10, (int)now + 1) * tenth),
                StepTime
            )
            .Ease(Ease.Linear)
            .On(Loop.Real);
    }

    async Task ShowTips(IInitializationProgress start)
    {
        progressText.Colour = progressText.Colour with { A = 0 };
        // before that a question may stand on the screen, or there may be no texts yet
        await Until(() => start.RecentInitializationEvent.Value >= InitializationEvent.StartingGameInit);
        var all = Enumerable.Range(1, 99).Select(i => $"LOADING_TIP_{i}").TakeWhile(VNGC.Localization.HasTranslation);
        if (!all.Any())
        {
            progressText.SetLocalizeKey(defaultLocalizeKey);
            progressText.Colour = progressText.Colour with { A = 1 };
        }
        for (var tips = ListExtensions.Shuffle(all); tips.Count > 0 && Node.ActiveInTree; tips.RemoveAt(0))
        {
            progressText.SetLocalizeKey(tips[0]);
            await progressText.FadeTo(1, FadeTime).On(Loop.Real);
            await Seconds(TipTime, Loop.Real);
            await progressText.FadeTo(0, FadeTime).On(Loop.Real);
            if (tips.Count == 1)
                tips.AddRange(ListExtensions.Shuffle(all));
        }
    }
}
