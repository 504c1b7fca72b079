using Vendral.GameCore.UI;

namespace Vendral.Clans.Kit;

/// <summary>A plate of a panel that fades in and out. Lay it out switched off and faded away.</summary>
public abstract class LandingBaseController : Component
{
    const float FadeTime = .3f;

    bool showed;

    protected void RunShowTransition() => Transition(true);

    protected void RunHideTransition() => Transition(false);

    void Transition(bool show)
    {
        if (Gone || showed == show)
            return;
        var fadeGroup = Node.Need<Fade>();
        showed = fadeGroup.Touches = show;
        if (show)
            fadeGroup.FadeIn(FadeTime);
        else
            fadeGroup.FadeOut(FadeTime);
    }
}

/// <summary>Covers a panel as long as anybody waits for the server.</summary>
public sealed class LoaderController : LandingBaseController
{
    readonly HashSet<object> requesters = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<object, Tween> delayed = new(ReferenceEqualityComparer.Instance);

    public void Show(object requester)
    {
        DropDelayed(requester);
        requesters.Add(requester);
        RunShowTransition();
    }

    /// <summary>Not at all if the answer comes before; at once if somebody else waits already.</summary>
    public void ShowAfterDelay(object requester, float delay)
    {
        if (requesters.Count > 0)
            Show(requester);
        else if (!Gone && !delayed.ContainsKey(requester))
            delayed[requester] = Tween.Later(this, delay, () => Show(requester)).On(Loop.Real);
    }

    public void Hide(object requester)
    {
        DropDelayed(requester);
        if (requesters.Remove(requester) && requesters.Count == 0)
            RunHideTransition();
    }

    void DropDelayed(object requester)
    {
        if (delayed.Remove(requester, out var call))
            call.Stop();
    }
}

/// <summary>Says that a panel could not load. It stays until the next try hides it.</summary>
public sealed class ErrorController : LandingBaseController
{
    readonly Label errorDescription = null!;
    readonly Button repeatButton = null!;
    readonly Button closeButton = null!;
    Block? repeatBlock;
    Block? onClose;

    /// <param name="message">As it is to be read.</param>
    public void Show(string message, Block? repeat)
    {
        if (Gone)
            return;
        (errorDescription.Text, repeatBlock) = (message, repeat);
        repeatButton.Node.Active = repeat != null;
        repeatButton.Interactable = closeButton.Interactable = true;
        RunShowTransition();
    }

    public void Hide()
    {
        repeatBlock = null;
        RunHideTransition();
    }

    /// <summary>In place of closing the panel, which is what its cross does otherwise.</summary>
    public void OnCloseButtonClick(Block onClick) => onClose = onClick;

    protected override void Created()
    {
        repeatButton.Clicked += Repeat;
        closeButton.Clicked += () => (onClose ?? ClosePanel)();
    }

    void ClosePanel() => Node.Above<ClanPanel>().Needed().CloseRequest();

    void Repeat()
    {
        repeatButton.Interactable = closeButton.Interactable = false;
        repeatBlock.SafeInvoke();
    }
}
