namespace Vendral.Toolkit.App;

/// <summary>Calls further kinds of callbacks only where one was given.</summary>
public static class CallbackExtensions
{
    public static void SafeInvoke<T1, T2>(this Block<T1, T2>? block, T1 t1, T2 t2) => block?.Invoke(t1, t2);

    public static void SafeInvoke<T>(this FailBlock? block, AsyncResult<T> result) =>
        block?.Invoke(result.ErrorCodeOrDefault, result.ErrorMessage);
}
