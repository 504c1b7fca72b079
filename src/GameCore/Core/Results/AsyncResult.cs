using System.Diagnostics.CodeAnalysis;

namespace Vendral.GameCore.Core;

/// <summary>How awaited work ended. Servers send the code 0 with a success, so that is one too.</summary>
public readonly record struct AsyncResult(long? ErrorCode, string? ErrorMessage)
{
    /// <summary>The code of a change that the server may have made or not, since no answer came.</summary>
    public const long NoAnswer = -304;

    public bool Success => ErrorCode is null or 0;
    public bool IsUnanswered => ErrorCode == NoAnswer;
    public long ErrorCodeOrDefault => ErrorCode ?? 0;

    /// <summary>What a <see cref="FailBlock"/> was told: a failure whatever its code, though time-outs have 0.</summary>
    public static AsyncResult Failure(long errorCode, string? errorMessage) =>
        new(errorCode == 0 ? -1 : errorCode, errorMessage);

    /// <summary>Awaits work that answers by callbacks.</summary>
    public static Task<AsyncResult> Of(Action<Block, FailBlock> work)
    {
        var answer = new TaskCompletionSource<AsyncResult>();
        work(() => answer.TrySetResult(default), (code, message) => answer.TrySetResult(Failure(code, message)));
        return answer.Task;
    }
}

/// <inheritdoc cref="AsyncResult"/>
public readonly record struct AsyncResult<T>
{
    public AsyncResult(T result) => Result = result;

    public AsyncResult(long errorCode, string? errorMessage) => (ErrorCode, ErrorMessage) = (errorCode, errorMessage);

    public T? Result { get; }
    public long? ErrorCode { get; }
    public string? ErrorMessage { get; }

    [MemberNotNullWhen(true, nameof(Result))]
    public bool Success => ErrorCode is null or 0;
    public long ErrorCodeOrDefault => ErrorCode ?? 0;

    /// <summary>How it ended, without the result.</summary>
    public AsyncResult Outcome => new(ErrorCode, ErrorMessage);

    /// <inheritdoc cref="AsyncResult.Failure"/>
    public static AsyncResult<T> Failure(long errorCode, string? errorMessage) =>
        new(errorCode == 0 ? -1 : errorCode, errorMessage);
}
