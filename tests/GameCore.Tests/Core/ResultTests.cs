/*
 * Checks how results travel to failure callbacks and when a result counts as a success.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class ResultTests
{
    [Fact]
    public void Results_reach_a_failure_callback_with_code_and_message()
    {
        var told = new List<(long, string?)>();
        FailBlock onFail = (code, message) => told.Add((code, message));

        // A call without a result reports -1 and no message.
        onFail.SafeInvoke();
        onFail.SafeInvoke(new AsyncResult(5, "full"));
        // A failure with code 0 arrives as -1, so a callback cannot take it for a success.
        onFail.SafeInvoke(AsyncResult<int>.Failure(0, "time-out"));
        ((FailBlock?)null).SafeInvoke();

        Assert.Equal([(-1, null), (5, "full"), (-1, "time-out")], told);
    }

    [Fact]
    public void The_code_zero_is_a_success_unless_a_callback_said_failure()
    {
        Assert.True(default(AsyncResult).Success);
        Assert.True(new AsyncResult(0, "fine").Success);
        Assert.True(new AsyncResult<int>(7).Success);
        Assert.False(new AsyncResult(-1, null).Success);
        // Failure decides over the code; the constructor with code 0 would give a success.
        Assert.False(AsyncResult.Failure(0, null).Success);
    }
}
