namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>Tells an open preview of the next tap on its page, wherever that falls.</summary>
public sealed class QuestsInputController : Component
{
    bool wasHeld;
    bool wasInputLocked;

    /// <summary>In this frame, so a tap that begins in it does not count.</summary>
    bool inputLocked;
    bool waitingPostUnlocking;

    public event Action? OnInputLocked;

    /// <summary>The next tap has begun.</summary>
    public event Action? OnInputUnlocked;

    /// <summary>That tap is over, with its click.</summary>
    public event Action? OnInputUnlockedPost;

    public void LockInput()
    {
        var isNew = !wasInputLocked;
        inputLocked = wasInputLocked = true;
        if (isNew)
            OnInputLocked?.Invoke();
    }

    public void UnlockInput()
    {
        inputLocked = wasInputLocked = false;
        OnInputUnlocked?.Invoke();
    }

    public void UnlockInputPost()
    {
        waitingPostUnlocking = false;
        OnInputUnlockedPost?.Invoke();
    }

    protected override void LateUpdate()
    {
        if (waitingPostUnlocking && !Input.AnyHeld)
            UnlockInputPost();
        if (wasInputLocked && !inputLocked && Input.AnyHeld && !wasHeld)
        {
            waitingPostUnlocking = true;
            UnlockInput();
        }
        (wasHeld, inputLocked) = (Input.AnyHeld, false);
    }
}

/// <summary>Beside the scroll view of a strip: a hand on the strip does not close it.</summary>
public sealed class QuestsNestedScrollController : Component, IDrag
{
    /// <summary>The scroll view decides which drags it leaves to the list.</summary>
    public bool Takes(Vector2 direction) => false;

    public void Ready(PointerEvent e) => Lock();

    public void Begin(PointerEvent e) => Lock();

    public void Drag(PointerEvent e) => Lock();

    public void End(PointerEvent e) => Lock();

    void Lock() => Node.Above<QuestsInputController>().Needed().LockInput();
}
