using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Kit;

/// <summary>The clans' first panel, as the pieces know it that other subjects place on it.</summary>
public interface ILanding
{
    FragmentsSystem FragmentsSystem { get; }
    ContextController ContextController { get; }
    LoaderController Loader { get; }

    /// <summary>Asks the server anew where an answer did not fit what is known.</summary>
    void CheckStateForValidity();

    /// <summary>Without the loader. A failure also shows the error plate.</summary>
    void ReloadClanInfo(Block? onSuccess = null, FailBlock? onFail = null);

    void RefreshGameSection();
    void ShowErrorNoInternet(Block retry);
}

/// <summary>What fills the landing for a member.</summary>
public interface ILandingFeed
{
    /// <summary>Before its first hook.</summary>
    void Inject(ILanding landing);

    /// <summary>Each time that the landing has looked at the state, also when it is shown already.</summary>
    void Show();

    void Hide();
    void Clear();
}

/// <summary>A strip over the landing's feed, for an event of the game.</summary>
public abstract class GameSection : Component
{
    /// <summary>It has something to show from now on.</summary>
    public abstract event Block? OnShow;

    /// <summary>It needs no room any more.</summary>
    public abstract event Block? OnHide;

    public abstract void SetData(ILanding landing);

    /// <summary>The clan's state may have changed.</summary>
    public abstract void UpdateInfo();
}
