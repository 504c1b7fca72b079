namespace Vendral.GameCore.Features.Alerts;

/// <summary>What one popup shows, and whom it tells about the player's answer. Its view is found by the queue.</summary>
public abstract class Alert
{
    public virtual AlertKinds Kind => AlertKinds.Default;

    /// <summary>Its turn came and there was no view for it, so none of its handlers will ever be called.</summary>
    public event Action<Exception>? NotShown;

    internal void Drop(Exception reason) => NotShown?.Invoke(reason);
}

/// <summary>Kinds of popups that can be held back.</summary>
[Flags]
public enum AlertKinds
{
    None = 0,
    Default = 1,
    Badge = 2,

    /// <summary>Held back together with badges.</summary>
    Prize = 2,
    News = 4,
}

/// <summary>A popup that the game itself defines.</summary>
public abstract class GameAlert : Alert;

/// <summary>Makes views for popups that the framework does not know.</summary>
public interface IAlertControllerFactory
{
    /// <summary>Null for popups that it does not serve.</summary>
    AlertController? GetController(Alert alert);
}
