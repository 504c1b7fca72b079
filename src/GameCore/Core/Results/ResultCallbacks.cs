namespace Vendral.GameCore.Core;

/// <summary>The face with two callbacks of work that is awaited; the way back is <see cref="AsyncResult.Of"/>.</summary>
public static class ResultCallbacks
{
    public static void ReportTo<T>(this Task<AsyncResult<T>> work, Block<T>? onSuccess, FailBlock? onFail)
    {
        Report().Forget();

        async Task Report()
        {
            var answer = await work;
            if (answer.Success)
                onSuccess.SafeInvoke(answer.Result);
            else
                onFail.SafeInvoke(answer);
        }
    }

    public static void ReportTo(this Task<AsyncResult> work, Block? onSuccess, FailBlock? onFail)
    {
        Report().Forget();

        async Task Report()
        {
            var answer = await work;
            if (answer.Success)
                onSuccess.SafeInvoke();
            else
                onFail.SafeInvoke(answer);
        }
    }
}
