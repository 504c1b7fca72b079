using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.UI.Lists;

/// <summary>
/// Rows that have to be asked for. It shows that they load, that they could not with a button to try again, or that there
/// are none. Only the answer to the newest question counts.
/// </summary>
public sealed class LoadingList : Component
{
    /// <summary>Slow, so that a quick answer shows no flash of it.</summary>
    const float LoaderFadeTime = .6f;

    readonly Scroll scroll = null!;
    readonly Fade loader = null!;
    readonly Node error = null!;
    readonly Node empty = null!;
    readonly Button repeatButton = null!;

    /// <summary>Asks the newest question again; each question has its own.</summary>
    Func<Task<AsyncResult>>? repeat;

    public Scroll Scroll => scroll;

    /// <summary>Shows a copy of the template for each item.</summary>
    /// <inheritdoc cref="Load{T}(Func{Task{AsyncResult{T}}}, Func{T, bool})"/>
    public Task<AsyncResult> Load<T>(
        Func<Task<AsyncResult<IReadOnlyList<T>>>> request,
        Node rowTemplate,
        Action<Node, T> bind
    ) =>
        Load(
            request,
            items =>
            {
                scroll.Content.Fill(items, rowTemplate, bind);
                scroll.Stop();
                scroll.Content.Place = default;
                return items.Count > 0;
            }
        );

    /// <summary>For an answer that is more than rows.</summary>
    /// <param name="show">Fills the scroll view; false when there is nothing in it.</param>
    /// <returns>A failure also where the answer came too late to be shown.</returns>
    public async Task<AsyncResult> Load<T>(Func<Task<AsyncResult<T>>> request, Func<T, bool> show)
    {
        var mine = repeat = () => Load(request, show);
        (loader.Node.Active, error.Active, empty.Active) = (true, false, false);
        loader.Alpha = 0;
        _ = loader.FadeTo(1, LoaderFadeTime).Ease(Ease.InQuad);
        var answer = await Ask(request);
        if (Gone || !ReferenceEquals(repeat, mine))
            return AsyncResult.Failure(-1, "Nobody waits for this answer any more.");
        if (!answer.Success)
        {
            ShowOnly(error);
            return AsyncResult.Failure(answer.ErrorCodeOrDefault, answer.ErrorMessage);
        }
        ShowOnly(scroll.Node);
        if (!show(answer.Result))
            ShowOnly(empty);
        return default;
    }

    protected override void Created()
    {
        loader.Node.Need<LoaderDelayController>().HideRoot = scroll.Node;
        repeatButton.Clicked += () => repeat?.Invoke().Forget();
    }

    static async Task<AsyncResult<T>> Ask<T>(Func<Task<AsyncResult<T>>> request)
    {
        try
        {
            return await request();
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Log.Error(nameof(LoadingList), e);
            return AsyncResult<T>.Failure(-1, e.Message);
        }
    }

    void ShowOnly(Node? shown)
    {
        foreach (var state in new[] { scroll.Node, loader.Node, error, empty })
            state.Active = state == shown;
    }
}
