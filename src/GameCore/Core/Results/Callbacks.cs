using R3;

namespace Vendral.GameCore.Core;

// Work that ends later takes a callback for success and one for failure. It calls exactly one of them, once, perhaps
// before it returns.
public delegate void Block();

public delegate void Block<T>(T value);

public delegate void Block<T1, T2>(T1 first, T2 second);

/// <summary>Without details a failure has the code -1 and no message.</summary>
public delegate void FailBlock(long errorCode, string? message);

/// <summary>Calls a callback only where one was given.</summary>
public static class DelegateUtils
{
    public static void SafeInvoke(this Block? block) => block?.Invoke();

    public static void SafeInvoke<T>(this Block<T>? block, T value) => block?.Invoke(value);

    public static void SafeInvoke(this FailBlock? block, long errorCode = -1, string? errorMessage = null) =>
        block?.Invoke(errorCode, errorMessage);

    public static void SafeInvoke(this FailBlock? block, AsyncResult result) =>
        block?.Invoke(result.ErrorCodeOrDefault, result.ErrorMessage);
}

public static class CustomObservableExtensions
{
    /// <summary>Follows a stream whose values do not matter.</summary>
    public static IDisposable Subscribe<T>(this Observable<T> source, Action onNext) => source.Subscribe(_ => onNext());
}

/// <summary>Tells that something happened, without a value.</summary>
public sealed class Subject : Observable<Unit>, IDisposable
{
    readonly Subject<Unit> subject = new();

    public void OnNext() => subject.OnNext(Unit.Default);

    /// <summary>Ends the stream for all who follow it; it tells nothing afterwards.</summary>
    public void OnCompleted() => subject.OnCompleted();

    public void OnError(Exception error) => subject.OnCompleted(error);

    /// <summary>Lets go of all who follow it.</summary>
    public void Dispose() => subject.Dispose();

    protected override IDisposable SubscribeCore(Observer<Unit> observer) =>
        subject.Subscribe(observer.OnNext, observer.OnErrorResume, observer.OnCompleted);
}
