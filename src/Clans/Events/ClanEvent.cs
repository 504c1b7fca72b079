using System.Text.Json.Nodes;

namespace Vendral.Clans.Events;

/// <summary>Something in which the player's clan takes part for a while. It lives as long as the <see cref="EventsCore"/>.</summary>
public abstract class ClanEvent
{
    public event Block<ClanEvent>? OnEventStateChanged;

    /// <summary>It wants the player's membership to be asked for again.</summary>
    public event Block<ClanEvent>? OnInvalidate;

    public abstract EventType EventType { get; }

    /// <summary>It runs, or is due now.</summary>
    public abstract bool EventInProccess { get; }

    /// <summary>It is over, and the player can take what he has won.</summary>
    public abstract bool HasPrize { get; }

    /// <summary>Its member of the module's save.</summary>
    public abstract string SaveKey { get; }

    /// <summary>It was started by <see cref="CheckEventStatus"/> and not stopped since.</summary>
    public bool IsExecuted { get; private set; }

    /// <summary>Starts it when it has come to be in process.</summary>
    public void CheckEventStatus()
    {
        if (EventInProccess == IsExecuted)
            return;
        IsExecuted = !IsExecuted;
        if (IsExecuted)
            ExecuteEvent();
    }

    public virtual void StopEvent()
    {
        IsExecuted = false;
        InvokeEventStateChanged();
    }

    public void InvokeEventStateChanged() => OnEventStateChanged.SafeInvoke(this);

    public void Invalidate() => OnInvalidate.SafeInvoke(this);

    public virtual void OnGameConnected() { }

    public abstract JsonNode ToJson();

    /// <param name="data">Null where the save lacks it.</param>
    public abstract void FromJson(JsonNode? data);

    protected abstract void ExecuteEvent();
}

public enum EventType
{
    Undefined,
    Battle,
    Versus,
}
