using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Player;
using Vendral.Game.Meta.Time;
using Vendral.Game.State;
using Vendral.Game.UI.Battle;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Tutorial;

/// <summary>
/// Leads a new player through the game. Each step waits for its trigger, shows its hint on its screen, and ends with
/// its event or the player's answer. Found in the root "core".
/// </summary>
public sealed class TutorialController : Component
{
    /// <summary>Seconds in which nobody has read a hint in a battle: a click was meant for what it covers.</summary>
    const float Unread = .5f;

    /// <summary>Letters that one reads in a second: who plays a card earlier has not read all of them.</summary>
    const float Pace = 25;

    /// <summary>The camera needs less to show a screen of another shape.</summary>
    const float GlideTime = 1;

    readonly Node canvasRoot = null!;
    readonly Node blockRaycast = null!;
    readonly LazyInject<GameState> gameState = new();
    readonly LazyInject<IRouter> router = new();
    readonly LazyInject<ITimeManager> timeManager = new();
    readonly LazyInject<TutorialManager> tutorialManager = new();
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<AnalyticsManager> analyticsManager = new();
    readonly CompositeDisposable disp = [];
    TutorialHints hints = null!;
    bool isBlocked;
    double hintSince;

    // of the step that has started, or of the hint beside the episodes that is shown
    TutorialStepInfo? hint;

    /// <summary>Its trigger came before the screen that has its button.</summary>
    TutorialStepInfo? heard;
    TutorialCanvas? canvas;
    UIButton? target;
    IDisposable? pause;

    /// <summary>One of the hints beside the episodes is shown, for which the player may use his cards.</summary>
    public bool IsExplaining => hint != null;

    /// <summary>A battle may be looked over for the subject of such a hint.</summary>
    public bool IsLessonDue => hints.IsLookDue;

    /// <summary>The player can touch only what a hint shows him.</summary>
    public bool IsActive => blockRaycast.Active || canvas is { IsActive: true };
    public int CompletedEpisodesCount => State.CompletedEpisodesCount;
    public bool IsCompleted => State.IsComplete;
    public bool IsBeforeFirstBattle => State.IsBeforeFirstBattle;

    TutorialState State => gameState.Value.TutorialState;
    TutorialEpisodeInfo Episode => State.CurrentEpisode.Needed();
    TutorialStepInfo Step => Episode.CurrentStep.Needed();

    public void Init()
    {
        DI.Add(this, "core");
        Own(disp);
        if (State.Episodes.Count > 0 && State.Episodes.All(e => e.IsComplete))
            CompleteEpisodes();
        if (!IsCompleted && State.Episodes.FirstOrDefault(e => !e.IsComplete) is { } episode)
            LeadThrough(episode);
        WatchForHints();
    }

    /// <summary>Does what the step asked for, by the button that does it, and goes on to the next.</summary>
    public void CompleteCurrentStep()
    {
        if (IsCompleted || hint != null || !Step.IsStarted)
            return;
        var (episode, step, button) = (Episode, Step, target);
        analyticsManager.Value.ReportTutorialScreen(
            $"{episode.Index}_{episode.Data.Title}:{step.Index}_{step.Data.Title}"
        );
        step.Complete();
        DebugUtils.Log(nameof(TutorialController), $"CompleteCurrentStep stepID = [{step.Data.Title}]");
        RemoveHint();
        if (step.Data.MarkAsComplete)
            episode.Complete();
        if (step.Index + 1 < episode.Steps.Count)
            episode.CurrentStep = episode.Steps[step.Index + 1];
        else
            CompleteCurrentEpisode();
        if (button != null && IsUsable(button))
            button.OnClickCallback();
    }

    /// <summary>Leaves out all that is still to come, also the hints that can wait.</summary>
    public void CompleteTutorial()
    {
        CompleteEpisodes();
        State.LeaveOut();
    }

    protected override void Enabled() => Screen.Reshaped += PointAnew;

    protected override void Disabled() => Screen.Reshaped -= PointAnew;

    void LeadThrough(TutorialEpisodeInfo episode)
    {
        // who returns later has had the game in his own hands already
        SetBlocked(IsBeforeFirstBattle);
        StartEpisode(episode);
        State.Start();
        tutorialManager.Value.OnTrigger.Subscribe(OnStepTrigger).AddTo(disp);
        tutorialManager.Value.OnApplyStep.Subscribe(_ => CompleteCurrentStep()).AddTo(disp);
        tutorialManager.Value.OnCancelStep.Subscribe(_ => CompleteTutorial()).AddTo(disp);
        timeManager.Value.OnTick.Where(_ => hint == null).Subscribe(_ => Tick()).AddTo(disp);
    }

    void CompleteEpisodes()
    {
        if (IsCompleted)
            return;
        State.CompleteEpisodes();
        RemoveHint();
        SetBlocked(false);
        analyticsManager.Value.ReportCompleteTutorial();
        disp.Clear();
        DebugUtils.Log(nameof(TutorialController), "CompleteTutorial");
    }

    void WatchForHints()
    {
        hints = new(gameState.Value, IsDue);
        Own(battleManager.Value.OnStartBattle.Subscribe(_ => hints.BeginBattle()));
        Own(tutorialManager.Value.OnApplyStep.Subscribe(_ => CompleteHint()));
        Own(timeManager.Value.OnTick.Subscribe(_ => TickHints()));
    }

    /// <summary>One that loses its screen, as to a card that the player takes, comes again only if he can't have read it.</summary>
    void TickHints()
    {
        var isInBattle = IsAt(RoutKeys.Battle.main);
        if (hint != null && !isInBattle)
        {
            hint.TimeInSight += Loop.Real.Now - hintSince;
            if (hint.TimeInSight > VNGC.Localization.Get(hint.Data.Text).Length / Pace)
                State.CompleteHint(hint);
            RemoveHint();
            hints.Wait();
        }
        if (isInBattle)
            hints.Tick();
    }

    /// <summary>Gives one of the lessons beside the episodes if the battle has its subject.</summary>
    public void TeachInBattle(ITutorialTarget screen)
    {
        if (hints.Look(screen) is not var (due, button))
            return;
        (hint, target, hintSince) = (due, button, Loop.Real.Now);
        CreateHint(hint, "TutorialController.TeachInBattle").SetActive(true);
        UpdateBackPress();
        DebugUtils.Log(nameof(TutorialController), $"ShowHint hintID = [{hint.Data.Title}]");
    }

    void CompleteHint()
    {
        if (hint is not { } shown || Loop.Real.Now - hintSince < Unread)
            return;
        var button = target;
        State.CompleteHint(shown);
        DebugUtils.Log(nameof(TutorialController), $"CompleteHint hintID = [{shown.Data.Title}]");
        RemoveHint();
        button?.OnClickCallback();
    }

    void Tick()
    {
        UpdateBlocker();
        TutorialStepInfo step;
        // a click in a frame between two hints would fall through
        do
        {
            step = Step;
            if (!step.IsStarted && IsDue(step))
                OnStepTrigger(step.Data.Trigger);
            if (!IsCompleted && Step.IsStarted)
                StartEvent(Step);
        } while (!IsCompleted && Step != step);
        if (canvas != null && canvas.IsActive != IsOnScreen(Step))
        {
            canvas.SetActive(!canvas.IsActive);
            UpdateBackPress();
        }
    }

    /// <summary>All other triggers are told by whoever sees them happen.</summary>
    bool IsDue(TutorialStepInfo step) =>
        step.Data.Trigger switch
        {
            TutorialTriggerKey.None => true,
            TutorialTriggerKey.OpenRout => IsOnScreen(step),
            TutorialTriggerKey.StartBattle => battleManager.Value.IsBattle && IsAt(RoutKeys.Battle.main),
            _ => heard == step && IsOnScreen(step),
        };

    /// <summary>
    /// An episode waits until its screen has the button that it begins with: there is no chest after a defeat. Where
    /// a later button is missing the episode ends, or its rest would turn up days later. A step whose button cannot be
    /// used is left out.
    /// </summary>
    void OnStepTrigger(TutorialTriggerKey trigger)
    {
        var step = Step;
        if (step.IsStarted || step.Data.Trigger != trigger)
            return;
        target = (router.Value.CurrentRout.Value as ITutorialTarget)?.GetTriggerTarget(step.Data.Event);
        if (target == null && step.Data.Event.IsButton)
        {
            if (step.Index > 0 && IsOnScreen(step))
                CompleteCurrentEpisode();
            else
                heard = step;
            return;
        }
        step.Start();
        if (target != null && !IsUsable(target))
            CompleteCurrentStep();
        else if (step.Data.Asset != "")
            CreateHint(step, "TutorialController.OnStepTrigger");
    }

    void StartEvent(TutorialStepInfo step)
    {
        switch (step.Data.Event)
        {
            case TutorialTriggerKey.EnableInterface or TutorialTriggerKey.DisableInterface:
                SetBlocked(step.Data.Event == TutorialTriggerKey.DisableInterface);
                CompleteCurrentStep();
                break;
            case TutorialTriggerKey.Timer:
                if (timeManager.Value.TotalTime >= step.CompleteTime)
                    CompleteCurrentStep();
                break;
            case var _ when canvas == null:
                CompleteCurrentStep();
                break;
        }
    }

    /// <summary>Who left in the middle of it goes on at its entry point.</summary>
    void StartEpisode(TutorialEpisodeInfo episode)
    {
        var entry = episode.IsStarted ? episode.Steps.FirstOrDefault(s => s.Data.EntryPoint) : null;
        State.SetCurrentEpisode(episode);
        episode.CurrentStep = entry ?? episode.Steps[0];
    }

    void CompleteCurrentEpisode()
    {
        DebugUtils.Log(nameof(TutorialController), $"CompleteCurrentEpisode currentEpisodeID = [{Episode.Data.Title}]");
        Episode.Complete();
        if (State.Episodes.FirstOrDefault(e => !e.IsComplete) is { } next)
            StartEpisode(next);
        else
            CompleteEpisodes();
    }

    TutorialCanvas CreateHint(TutorialStepInfo step, string by)
    {
        canvas = Templates.Build<TutorialCanvas>(step.Data.Asset, canvasRoot);
        canvas.SetActive(false);
        canvas.SetTarget(target);
        canvas.Init(step);
        if (battleManager.Value.IsBattle)
            pause = battleManager.Value.HoldPause(by);
        return canvas;
    }

    void RemoveHint()
    {
        canvas?.Node.Destroy();
        pause?.Dispose();
        (hint, canvas, target, pause) = (null, null, null, null);
        UpdateBackPress();
    }

    /// <summary>A frame round what is no button stays behind when that moves, as the camera glides to the new view.</summary>
    void PointAnew()
    {
        Tween.Stop(this);
        Tween.To(this, () => 0, _ => LookAgain(), 1, GlideTime).On(Loop.Real);

        void LookAgain()
        {
            if (hint != null && target is HintSpot)
                (router.Value.CurrentRout.Value as ITutorialTarget)?.GetTriggerTarget(hint.Data.Event);
        }
    }

    void SetBlocked(bool value)
    {
        isBlocked = value;
        UpdateBlocker();
    }

    /// <summary>A rising curtain lets clicks through, which would come before the hint that waits for its end.</summary>
    void UpdateBlocker()
    {
        blockRaycast.Active = isBlocked || !IsCompleted && router.Value.IsLoadingActive;
        UpdateBackPress();
    }

    /// <summary>A hint keeps away what would come between it and its button.</summary>
    void UpdateBackPress()
    {
        router.Value.SetTutorialBackPressState(!IsActive);
        if (IsActive)
            VNGC.Features.Alerts().AddBlocker(this, AlertKinds.Badge | AlertKinds.News);
        else
            VNGC.Features.Alerts().RemoveBlocker(this);
    }

    /// <summary>A step that names no screen is at home on all.</summary>
    bool IsOnScreen(TutorialStepInfo step) => step.Data.RoutKey is not { } screen || IsAt(screen);

    bool IsAt(RoutKey screen) => !router.Value.IsLoadingActive && router.Value.CurrentRout.Value?.Is(screen) == true;

    static bool IsUsable(UIButton button) => button.Node.ActiveInTree && button.Interactable;
}
