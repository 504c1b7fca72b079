namespace Vendral.Game.Battle.Views;

/// <summary>What a figure is at.</summary>
public enum FSMState
{
    X = 0,

    /// <summary>Gets its skeleton.</summary>
    Init = 1,

    /// <summary>Gets its colours.</summary>
    SetSkin = 2,
    Idle = 3,
    Run = 4,
    Attack = 5,
    Death = 6,
    Skill = 7,
}

public static class AnimationTypeExtension
{
    public static FSMState ConvertToFSM(this AnimationType type) =>
        type is >= AnimationType.Idle and <= AnimationType.Skill ? (FSMState)type + 2 : FSMState.X;

    public static AnimationType ConvertToAnimation(this FSMState state) =>
        state is >= FSMState.Idle and <= FSMState.Skill ? (AnimationType)state - 2 : AnimationType.None;
}

/// <summary>Carries out what the service decides.</summary>
public interface IFSMListener
{
    /// <summary>False as long as the present state may not be left; it is asked again in the next frame.</summary>
    bool TrySwitchState(FSMState next);

    /// <summary>The animation was ordered, or has begun, and will not come to its end.</summary>
    void CancelAnimation(AnimationType animation);

    /// <summary>The figure need not play it to its end, unless it is one whose moments are waited for.</summary>
    void ResetUnawaited(AnimationType animation);
}

/// <summary>
/// Decides what a figure does next: its orders wait in a queue and follow each other as soon as the figure may leave
/// what it is at. A switch takes two frames, so every state is seen.
/// </summary>
public sealed class FSMSwitchService(IFSMListener listener)
{
    /// <param name="Stack">The figure can return to it.</param>
    /// <param name="From">The state in which the figure must be for it; X for any.</param>
    readonly record struct Order(FSMState State, bool Stack, FSMState From = FSMState.X);

    /// <summary>How a view gets ready; it goes before all others.</summary>
    readonly Queue<Order> permanentNext = [];
    readonly Queue<Order> autoNext = [];
    readonly FSMStackList stack = new();
    Order? request;
    bool isAccepted;
    bool isHeld;
    bool isReturning;

    /// <summary>It was told to continue before it was held.</summary>
    bool isContinued;

    /// <summary>What was decided before, and whether the last decision lies on the stack: enough to take that back.</summary>
    (FSMState State, bool IsStacked) previous;

    /// <summary>What was decided last.</summary>
    public FSMState CurrentState { get; private set; }

    /// <summary>The switch is decided, but not carried out yet.</summary>
    public bool IsFSMProcessing { get; private set; }

    public bool HasFsmAutoPermanent => permanentNext.Count > 0;

    /// <summary>Begins anew, for another unit.</summary>
    public void Init()
    {
        Clear(FSMState.Idle);
        permanentNext.Clear();
        permanentNext.Enqueue(new(FSMState.SetSkin, false));
        permanentNext.Enqueue(new(FSMState.Idle, true));
        isReturning = isContinued = false;
        SwitchState(FSMState.X, FSMState.Init);
    }

    /// <summary>One frame.</summary>
    public void Run()
    {
        if (isAccepted)
        {
            ResetProcessing();
            return;
        }
        if (!IsFSMProcessing && !isHeld && Next() is { } next)
        {
            previous = (CurrentState, next.Stack);
            CurrentState = next.State;
            IsFSMProcessing = true;
            if (next.Stack)
                stack.Add(next.State);
        }
        if (IsFSMProcessing)
            isAccepted = listener.TrySwitchState(CurrentState);
    }

    /// <summary>Goes before the queue, which waits with it.</summary>
    /// <param name="from">It waits until the figure is in this state; X for any.</param>
    public void SwitchState(FSMState from, FSMState to) => Request(new(to, false, from));

    /// <summary>The same, and the figure can return to it, unless it names a state to come from.</summary>
    public void SwitchStateStack(FSMState from, FSMState to) => Request(new(to, from == FSMState.X, from));

    public void AddFSMAutoNext(FSMState state, bool stack) => autoNext.Enqueue(new(state, stack));

    public bool HasFSMAutoNextState(FSMState state)
    {
        foreach (var order in autoNext)
            if (order.State == state)
                return true;
        return false;
    }

    /// <summary>Empties the queue.</summary>
    /// <param name="isResetEvent">Whoever waits for what was in it is told so.</param>
    public void RemoveAutoNextSwitch(bool isResetEvent = true)
    {
        if (isResetEvent)
        {
            foreach (var order in autoNext)
                listener.CancelAnimation(order.State.ConvertToAnimation());
            if (IsFSMProcessing && autoNext.TryPeek(out var first) && !first.Stack)
                listener.ResetUnawaited(first.State.ConvertToAnimation());
        }
        autoNext.Clear();
    }

    /// <summary>Takes back an attack or skill that has left the queue, but still waits for the figure to be free.</summary>
    public void RemoveWaitingAction()
    {
        if (!IsFSMProcessing || isAccepted || CurrentState is not (FSMState.Attack or FSMState.Skill))
            return;
        listener.CancelAnimation(CurrentState.ConvertToAnimation());
        if (previous.IsStacked)
            stack.TryPop(out _);
        CurrentState = previous.State;
        ResetProcessing();
    }

    /// <summary>Stops asking the figure to carry out what was decided.</summary>
    public void ResetProcessing() => IsFSMProcessing = isAccepted = false;

    /// <summary>Goes back to the state before the present one.</summary>
    public void Return()
    {
        if (request != null || isReturning)
            return;
        CancelCurrent();
        isReturning = true;
    }

    /// <summary>Decides nothing more until it is told to continue.</summary>
    public void Hold() => (isHeld, isContinued) = (!isContinued, false);

    /// <summary>Ends a hold; where there is none, the next one.</summary>
    public void Continue() => (isHeld, isContinued) = (false, !isHeld);

    public void Reset()
    {
        RemoveAutoNextSwitch();
        CancelCurrent();
        Clear(FSMState.Init);
    }

    /// <summary>Takes over what another figure was about to do.</summary>
    public void Follow(FSMSwitchService other)
    {
        stack.Set(other.stack);
        autoNext.Clear();
        foreach (var order in other.autoNext)
            autoNext.Enqueue(order);
    }

    void Request(Order order)
    {
        if (isReturning)
            return;
        if (IsFSMProcessing)
            CancelCurrent();
        request = order;
    }

    void CancelCurrent()
    {
        listener.CancelAnimation(CurrentState.ConvertToAnimation());
        listener.ResetUnawaited(CurrentState.ConvertToAnimation());
    }

    Order? Next()
    {
        if (request is { } asked)
        {
            if (asked.From != FSMState.X && asked.From != CurrentState)
                return null;
            request = null;
            return asked;
        }
        if (isReturning)
        {
            isReturning = false;
            if (stack.TryPop(out var state))
                return new(state, false);
        }
        return permanentNext.TryDequeue(out var order) || autoNext.TryDequeue(out order) ? order : null;
    }

    void Clear(FSMState first)
    {
        CurrentState = FSMState.X;
        IsFSMProcessing = isAccepted = isHeld = false;
        autoNext.Clear();
        stack.Clear();
        stack.Add(first);
    }
}

/// <summary>The last states that a figure can return to.</summary>
sealed class FSMStackList
{
    const int Capacity = 10;

    readonly List<FSMState> stack = new(Capacity);

    public void Add(FSMState state)
    {
        stack.Add(state);
        if (stack.Count == Capacity)
            stack.RemoveAt(0);
    }

    /// <summary>Gives the state below the newest one, which is forgotten.</summary>
    public bool TryPop(out FSMState state)
    {
        state = stack.Count < 2 ? FSMState.X : stack[^2];
        if (stack.Count < 2)
            return false;
        stack.RemoveAt(stack.Count - 1);
        return true;
    }

    public void Set(FSMStackList other)
    {
        stack.Clear();
        stack.AddRange(other.stack);
    }

    public void Clear() => stack.Clear();
}
