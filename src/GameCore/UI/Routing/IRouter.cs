using R3;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>Opens and closes the screens of the game.</summary>
public interface IRouter
{
    /// <summary>A screen begins to load, or shows again because the one over it closed.</summary>
    Observable<RoutData> OnStartLoadRout { get; }

    /// <summary>After every going back.</summary>
    Observable<Unit> OnBack { get; }

    /// <summary>The screen on top.</summary>
    Live<RoutContainer?> CurrentRout { get; }

    /// <summary>All that can be seen, the top one first.</summary>
    LiveList<RoutContainer> CurrentRouts { get; }

    bool IsLoadingActive { get; }

    /// <summary>Opens a screen and returns at once. Where that fails, the player is asked whether to try again.</summary>
    void GoTo(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey = null,
        bool isFirstRout = false,
        params (RoutArgKey Key, object? Value)[] routArgs
    );

    /// <summary>
    /// Opens a screen over the others, or in their place. Openings run one after another. The answer is null where
    /// there is no such screen, or where it stands open already.
    /// </summary>
    Task<RoutContainer?> GoToAsync(
        RoutKey? routKey,
        LoadingScreenKey? loadingScreenKey = null,
        bool isFirstRout = false,
        params (RoutArgKey Key, object? Value)[] routArgs
    );

    /// <summary>
    /// Asks the player to try again if an opening fails. He may do without the screen as long as he has another.
    /// </summary>
    Task OpenOrAsk(Func<Task> open, Block? onCancel = null);

    /// <summary>Closes the screen on top, but never the last one.</summary>
    void GoBack();

    /// <summary>
    /// The same; false where the screen stays: it is the last, another is just closing, or the one below failed, for
    /// which the player is asked whether to try again.
    /// </summary>
    Task<bool> GoBackAsync();

    /// <summary>
    /// Opens a screen and ends when the player has left it, and any that it gave way to. The framework's layers and
    /// popups, which would lie over it, are hidden meanwhile.
    /// </summary>
    Task Detour(
        RoutKey routKey,
        LoadingScreenKey? loadingScreenKey = null,
        params (RoutArgKey Key, object? Value)[] routArgs
    );

    Task<bool> LoadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey, bool additive);
    Task ReloadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey, bool additive);
    Task UnloadScene(SceneKey sceneKey, LoadingScreenKey? loadingScreenKey);

    Task ShowLoadingScreen(LoadingScreenKey? screenKey);
    Task HideLoadingScreen();

    /// <summary>Takes the loading screen away almost at once.</summary>
    Task CancelLoadingScreen();

    /// <summary>
    /// Waits for a server whose answer leads the player on, as into a battle: it must not find him elsewhere, so a cover
    /// takes all clicks and Escape does nothing. He sees the cover only where the answer is slow.
    /// </summary>
    Task<AsyncResult> HoldFor(Task<AsyncResult> answer);

    /// <summary>A value that the opener handed over; the default where there is none. One of another type throws.</summary>
    T? GetRoutArgData<T>(RoutArgKey argKey);

    /// <summary>Off: no touch reaches any screen, and Escape closes none.</summary>
    void SetUserControlState(bool state);

    void SetBackPressState(bool state);
    void LockBackPress(bool isLocked);
    void SetTutorialBackPressState(bool state);

    /// <summary>Shows or hides the alerts that stand over the topmost page.</summary>
    void SetRoutsViewState(bool state);
}
