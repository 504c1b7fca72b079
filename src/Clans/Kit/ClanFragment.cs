using Vendral.Clans.Core;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Kit;

/// <summary>A page of the clans.</summary>
public abstract class ClanFragment : Fragment
{
    int runs;

    public abstract ClanFragmentKind Kind { get; }
    public override int FragmentId => FragmentKindUtils.GetFragmentId(Kind);

    protected static ClanCore Core => ClanCore.Current;

    /// <summary>What it has asked for is on its way.</summary>
    protected bool IsAsking { get; private set; }

    /// <summary>That of its panel; opened over the game, the page has one of its own.</summary>
    public ContextController ContextController =>
        field ??=
            Node.Above<ClanPanel>()?.ContextController
            ?? Templates.Build<ContextController>(ContextController.Template, Node);

    /// <summary>
    /// Covers the page while it asks, and offers another try after a failure. An answer that comes after the page has
    /// closed, or after it has asked anew, is dropped.
    /// </summary>
    /// <param name="onFailure">Answers whether another try is offered.</param>
    protected void Run(Func<Task<AsyncResult>> step, Action onSuccess, Predicate<AsyncResult>? onFailure = null) =>
        Try(step, onSuccess, onFailure, isPageUsable: false).Forget();

    /// <inheritdoc cref="Run"/>
    protected void Run<T>(Func<Task<AsyncResult<T>>> step, Action<T> onSuccess)
        where T : class
    {
        AsyncResult<T> answer = default;
        Run(async () => (answer = await step()).Outcome, () => onSuccess(answer.Result.Needed()));
    }

    /// <summary>
    /// The same for what the player does on a loaded page. If he declines another try he finds it as he left it.
    /// </summary>
    protected void Act(Func<Task<AsyncResult>> step, Action onSuccess, Predicate<AsyncResult>? onFailure = null) =>
        Try(step, onSuccess, onFailure, isPageUsable: true).Forget();

    /// <summary>A reaction to a failure for <see cref="Run"/>, which offers another try.</summary>
    /// <param name="warning">The key of a toast.</param>
    protected Predicate<AsyncResult> Report(string what, string? warning = null) =>
        failure =>
        {
            Logger.Log(GetType().Name, $"{what}: {failure.ErrorCode}; {failure.ErrorMessage}");
            if (warning != null)
                ClanTexts.Warn(warning, failure);
            return true;
        };

    /// <summary>After a change without an answer it claims nothing.</summary>
    protected void OfferRetry(AsyncResult failure, Block retry, bool isPageUsable)
    {
        if (failure.IsUnanswered)
            ShowError(retry, "CLANS_NO_ANSWER", "CLANS_NO_ANSWER_DESCRIPTION", isPageUsable);
        else
            ShowError(retry, isPageUsable: isPageUsable);
    }

    async Task Try(Func<Task<AsyncResult>> step, Action onSuccess, Predicate<AsyncResult>? onFailure, bool isPageUsable)
    {
        var run = ++runs;
        IsAsking = true;
        ShowLoader();
        var result = await step();
        if (run != runs || FragmentsController == null)
            return;
        IsAsking = false;
        HideLoader();
        if (result.Success)
            onSuccess();
        else if (onFailure?.Invoke(result) != false)
            OfferRetry(result, () => Try(step, onSuccess, onFailure, isPageUsable).Forget(), isPageUsable);
    }
}
