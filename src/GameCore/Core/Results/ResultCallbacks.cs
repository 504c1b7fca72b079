namespace Vendral.GameCore.Core;

/// <summary>The face with two callbacks of work that is awaited; the way back is <see cref="AsyncResult.Of"/>.</summary>
public static class ResultCallbacks
{
    public static void ReportTo<T>(this Task<AsyncResult<T>> work, Block<T>? onSuccess, FailBlock? onFail)
    {
        T? value = default;
        Outcome().ReportTo(() => onSuccess.SafeInvoke(value!), onFail);

        async Task<AsyncResult> Outcome()
        {
            var answer = await work;
            value = answer.Result;
            return answer.Outcome;
        }
    }

    public static void ReportTo(this Task<AsyncResult> work, Block? onSuccess, FailBlock? onFail)
    {
        Report().Forget();

        async Task Report()
        {
            var answer = await work.OrFailure();
            if (answer.Success)
                onSuccess.SafeInvoke();
            else
                onFail.SafeInvoke(answer);
        }
    }

    /// <summary>Work that throws has failed, too: whoever waits for it hears of that.</summary>
    public static async Task<AsyncResult> OrFailure(this Task<AsyncResult> work)
    {
        try
        {
            return await work;
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return AsyncResult.Failure(-1, e.Message);
        }
    }
}
