using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>
/// The figure of an entity: plays its animations one after the other, and tells skills of the moments for which they
/// wait.
/// </summary>
public abstract class SkeletonViewController : Component, IFSMListener
{
    /// <summary>Who stands lower is nearer to the eye.</summary>
    const float RatioYByDrawOrderer = 0.01f;

    const float AboveHead = 0.65f;

    /// <summary>Numbers that begin to rise so far above the bars do not cross them.</summary>
    const float AboveBars = 0.1f;

    /// <summary>Seconds, for an animation that the figure lacks.</summary>
    const float UnknownDuration = 0.3f;

    readonly BaseState[] allStates;

    /// <summary>Others whose skills wait for the moments of this figure.</summary>
    readonly List<Entity> listeners = [];
    readonly Node rendererRoot = null!;
    readonly SkeletonView skeleton = null!;

    /// <summary>What hovers above the head.</summary>
    readonly Node? status;
    readonly UnitHealthController? healthController;

    /// <summary>
    /// How far behind its place the figure is shown, as a share of its drawing's width. Fighters come nearer to each
    /// other than they are wide.
    /// </summary>
    readonly float standOff;
    SkeletonViewInfo? info;
    string skinName = "";
    BaseState? currentState;
    ISkeletonPointsData? points;

    /// <summary>As the template has them.</summary>
    Vector2 home;
    Colour colour;

    protected SkeletonViewController()
    {
        FsmSwitchService = new(this);
        allStates =
        [
            new InitState(this),
            new SetSkinState(this),
            new IdleAnimationState(this),
            new RunAnimationState(this),
            new AttackAnimationState(this),
            new DeathAnimationState(this),
            new SkillAnimationState(this),
        ];
    }

    public Entity Entity { get; private set; }
    public Node RenderRoot => rendererRoot;
    public SkeletonView Figure => skeleton;
    public Skeleton Skeleton => skeleton.Skeleton;
    public FSMSwitchService FsmSwitchService { get; }

    /// <summary>What hovers above the head, if anything can.</summary>
    public Node? Status => status;

    /// <summary>Where blows land. A body that is thrown back does not take it along: its flight is left to chance.</summary>
    public Vector2 HitPosition => Node.World + home;

    public Vector2 DamageInfoPosition =>
        Node.Shift + (status is { } bars ? bars.World + bars.Shift + new Vector2(0, AboveBars) : HitPosition);

    /// <summary>It is there and can play animations.</summary>
    public bool IsAllInit => currentState?.FsmState > FSMState.SetSkin;

    /// <summary>Gives the unit up and is ready for the next one.</summary>
    public virtual void Disable()
    {
        foreach (var state in allStates)
            state.OnDisable();
        EndWaits(Entity);
        listeners.ForEach(EndWaits);
        (Entity, currentState, points) = (default, null, null);
        listeners.Clear();
        Skeleton.Clear();
        (Skeleton.Tint, skeleton.Colour) = (Colour.White, colour);
        rendererRoot.Active = false;
        rendererRoot.Place = home;
        (Node.Shift, skeleton.Shrink) = (default, 1);
    }

    /// <summary>One frame, within the battle's pass.</summary>
    public void Run()
    {
        try
        {
            FsmSwitchService.Run();
            if (!Entity.Has<IceBlock>() || Entity.IsDead())
                currentState?.MainUpdate();
        }
        catch (Exception e)
        {
            // costs what the figure is at, no more
            Log.Error(ToString(), e);
            CancelAnimation(currentState?.AnimationType ?? AnimationType.None);
            currentState?.ResetAnimation();
        }
    }

    public void PlayAnimation(
        AnimationType aniKey,
        int repeatCount = 1,
        float timeScale = -1,
        bool subAnimation = false,
        bool forceAnimation = false,
        bool ignoreLastLoopTrack = false
    )
    {
        if (!Entity.Exists || GetState(aniKey.ConvertToFSM()) is not { } state)
            return;
        if (forceAnimation)
        {
            if (!FsmSwitchService.HasFsmAutoPermanent)
                currentState?.ResetAnimation();
            FsmSwitchService.RemoveAutoNextSwitch();
            FsmSwitchService.RemoveWaitingAction();
        }
        state.UpdateTimeScale(timeScale);
        if (subAnimation && repeatCount <= 0)
            return;
        for (var i = 0; i < repeatCount; i++)
            FsmSwitchService.AddFSMAutoNext(state.FsmState, !ignoreLastLoopTrack);
        if (forceAnimation || !ignoreLastLoopTrack && currentState is { IsLoop: true } && !state.IsLoop)
            FsmSwitchService.AddFSMAutoNext(GetOptimalNextLoop(), true);
    }

    public void ResetAnimationState(bool subAnimation)
    {
        if (subAnimation)
            FsmSwitchService.RemoveAutoNextSwitch();
        else
            currentState?.ResetAnimation();
    }

    /// <summary>Lets the figure leave an animation before its end, if that is the one which it is at.</summary>
    public bool TryResetCurrentAnimationState(AnimationType animationType)
    {
        if (currentState?.AnimationType != animationType)
            return false;
        currentState.ResetAnimation();
        return true;
    }

    public AnimationType? GetCurrentAnimationType() => currentState?.AnimationType;

    /// <summary>The figure is at it, or will be.</summary>
    public bool CheckCurrentAnimation(AnimationType aniKey, bool subAnimation) =>
        subAnimation
            ? FsmSwitchService.HasFSMAutoNextState(aniKey.ConvertToFSM())
            : currentState?.AnimationType == aniKey;

    public float GetAnimationDuration(AnimationType aniKey) =>
        info?.GetAnimationName(aniKey) is { Length: > 0 } name
            ? SkeletonUtils.FindAnimation(info.Skeleton, name)?.Length ?? UnknownDuration
            : 0;

    /// <summary>Lets the skills of another entity wait for the moments of this figure, too.</summary>
    public bool TryAddListenerEventAnimation(Entity listener)
    {
        if (!IsAllInit)
            return false;
        if (!listeners.Contains(listener))
            listeners.Add(listener);
        return true;
    }

    /// <summary>Sets somebody onto the figure, where it has a place for him; he stays upright when it sways.</summary>
    public bool TryEquipObject(Node rider)
    {
        rider.Get<FollowBone>()?.Remove();
        if (info?.SkeletonViewData.EquipBone is not { Length: > 0 } bone)
            return false;
        rider.Add(new FollowBone { View = skeleton, Name = bone });
        return true;
    }

    /// <summary>What it covers in the world, where it is seen.</summary>
    public Rect GetSize() => skeleton.Bounds.Move(Node.Shift);

    /// <summary>The unit has an ultimate skill, which the player fires.</summary>
    public bool HasManualSkill => ManualSkill.Has<CooldownTrigger>();

    /// <summary>It is charged and not cast yet, though there may be nobody to use it on.</summary>
    public bool IsManualSkillCharged =>
        ManualSkill.Try<CooldownTrigger>(out var cooldown)
        && cooldown.IsCompleted
        && !ManualSkill.Has<ManualActivation>();

    Entity ManualSkill => Entity.Try<Skills>(out var skills) ? skills.UltimateSkill : default;

    /// <summary>The player may let the unit use its ultimate skill now.</summary>
    public bool CanActivateManualSkill(World world) =>
        IsManualSkillCharged && SkillSteps.MayBegin(Entity, ManualSkill, world);

    /// <summary>The skill needs a place.</summary>
    public bool IsNeedToShowCastScreen() => Entity.Get<Skills>().UltimateSkill.Has<NeedToManualSelectPosition>();

    /// <summary>Once for each charge: a second wish would wait for the next one, and then fire by itself.</summary>
    public void ActivateManualSkill(Vector2 position, int line)
    {
        if (IsManualSkillCharged)
            ManualSkill.Get<ManualActivation>().SetPositionToActivate(position, line);
    }

    /// <summary>Where a named point is now; the middle of the figure for one that it lacks.</summary>
    public Vector2 GetPoint(string key) => points?.GetPosition(key) ?? rendererRoot.World;

    bool IFSMListener.TrySwitchState(FSMState next)
    {
        if (currentState is { IsCompleteState: false })
            return false;
        currentState?.Stop();
        currentState = GetState(next);
        currentState?.Start();
        // before, there is no pose to show
        rendererRoot.Active = IsAllInit;
        return true;
    }

    void IFSMListener.ResetUnawaited(AnimationType animation)
    {
        if (!Entity.Has<EventTaskListener>())
            TryResetCurrentAnimationState(animation);
    }

    /// <summary>Whoever waits for one of its moments waits in vain.</summary>
    public void CancelAnimation(AnimationType animation)
    {
        if (!Entity.Try<EventTaskListener>(out var waits))
            return;
        for (var i = 0; i < waits.Tasks.Count; i++)
            if (waits.Tasks[i].AniKey == animation)
                waits.Tasks[i].CancelEvent();
    }

    /// <summary>As when a building changes its look in mid-shot.</summary>
    static void EndWaits(Entity waiting)
    {
        if (!waiting.Exists || !waiting.Try<EventTaskListener>(out var waits))
            return;
        foreach (var wait in waits.Tasks)
            wait.CancelEvent();
    }

    internal void InitSkeleton() => Skeleton.Set(info.Needed().Skeleton);

    internal virtual void SetSkin()
    {
        Skeleton.Set(info.Needed().Skeleton, skinName);
        skeleton.Layer = Entity.Try<ObstacleData>(out var obstacle)
            ? obstacle.ObstacleInfo.Type == ObstacleType.Fog
                ? WorldLayers.Fog
                : WorldLayers.Obstacles
            : WorldLayers.Agents;
        points = GetPointsData(info.SkeletonPointsType);
        Entity.Set(new SkeletonPointsData(points));
        var width = skeleton.Bounds.Width;
        rendererRoot.Place = home + new Vector2((Entity.Has<AITag>() ? standOff : -standOff) * width, 0);
        status?.World = new(rendererRoot.World.X, Node.World.Y + HeadRoom());
        healthController?.Init(Entity);
    }

    /// <summary>False when there is nothing to play. A round that goes on is not begun anew.</summary>
    internal bool TryPlay(AnimationType type, bool isLoop, float timeScale)
    {
        if (info.Needed().GetAnimationName(type) is not { } name)
            return false;
        if (!isLoop || Skeleton.Track?.Animation != name)
        {
            if (Skeleton.Play(name, isLoop) == null)
            {
                Logger.Exception(
                    $"BaseState PlayAnimation {name} not exist; Unit name: {Node.Name}; "
                        + $"blueprint: {info.SkeletonViewData.Id}; "
                        + $"direction: {(Skeleton.Flip < 0 ? "LeftBottom" : "RightBottom")}"
                );
                CancelAnimation(type);
                return false;
            }
        }
        Skeleton.Speed = GetTimeScale(type, timeScale);
        return true;
    }

    /// <summary>Turns the figure; as it is, it stays as it was drawn.</summary>
    internal virtual void UpdateDirection() { }

    /// <summary>Begins to show an entity.</summary>
    protected void Bind(Entity entity, SkeletonViewInfo info, string skinName)
    {
        (Entity, this.info, this.skinName) = (entity, info, skinName);
        FsmSwitchService.Init();
        Entity.Set(new AnimationSystemEntity(this));
    }

    /// <summary>By how much it is drawn nearer than it stands.</summary>
    protected virtual float Forward => 0;

    protected override void Created()
    {
        (home, colour) = (rendererRoot.Place, skeleton.Colour);
        Skeleton.Noticed += OnNoticed;
    }

    protected override void Update()
    {
        Node.Depth = (Node.World.Y + Node.Shift.Y - Forward) * RatioYByDrawOrderer;
        healthController?.UpdateView();
    }

    ISkeletonPointsData GetPointsData(SkeletonPointsType type) =>
        type == SkeletonPointsType.NotOptimized
            ? new SkeletonPointsDataRegex(skeleton)
            : new SkeletonPointsDataSlot(skeleton, rendererRoot);

    /// <summary>How far above the unit's place there is room for bars.</summary>
    float HeadRoom() =>
        Entity.Try<UnitData>(out var data) && data.UnitInfo.Data is { Height: > 0 } blueprint
            ? blueprint.Height
            : GetPoint(PointKeys.Head).Y - Node.World.Y + AboveHead;

    /// <summary>What would last as long as the cooldown of its skill, or longer, plays in half of that time.</summary>
    float GetTimeScale(AnimationType type, float timeScale)
    {
        var owner = Entity.Try<GroupUnits>(out var group) ? group.MainEntity : Entity;
        var current = owner.Try<Skills>(out var skills) ? skills.Current.Entity : default;
        if (current.Try<Skill>(out var skill) && skill.IsTimerActivate())
        {
            var cooldown = current.Get<CooldownTrigger>().Value;
            var (total, isPlayed) = (0f, false);
            foreach (var each in skill.GetAnimationTypes())
            {
                total += GetAnimationDuration(each);
                isPlayed |= each == type;
            }
            if (isPlayed && total >= cooldown)
            {
                if (cooldown > 0)
                    return 2 * total / cooldown;
                Log.Error(
                    ToString(),
                    $"castTime {cooldown / 2} totalTimeRecharge={cooldown} animationDuration={total}"
                );
            }
        }
        // standing still it would never come to its end
        return timeScale <= 0 ? 1 : timeScale;
    }

    FSMState GetOptimalNextLoop() => currentState is { IsLoop: true } ? currentState.FsmState : FSMState.Idle;

    BaseState? GetState(FSMState state) => state == FSMState.X ? null : allStates[(int)state - 1];

    void OnNoticed(Notice notice, Track track, string? name)
    {
        if (notice == Notice.Complete)
            currentState?.AnimationComplete();
        if (notice != Notice.Event || currentState is not { AnimationType: not AnimationType.None and var type })
            return;
        currentState.AnimationEvent();
        Tell(Entity, type, name!);
        foreach (var listener in listeners)
            Tell(listener, type, name!);
    }

    void Tell(Entity listener, AnimationType type, string name)
    {
        if (!listener.Try<EventTaskListener>(out var waits))
            return;
        for (var i = 0; i < waits.Tasks.Count; i++)
            if (waits.Tasks[i].AniKey == type && SkeletonUtils.HasKey(name, waits.Tasks[i].EventKey))
                waits.Tasks[i].EventCompletedCallback(GetShotPosition(listener));
    }

    /// <summary>At the hand, as if the figure stood on its place. For a castle that is the hand of its gunner.</summary>
    Vector2 GetShotPosition(Entity shooter) =>
        shooter.Get<SkeletonPointsData>().GetPosition(PointKeys.Arm) - (rendererRoot.Place - home);
}
