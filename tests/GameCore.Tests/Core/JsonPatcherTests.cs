/*
 * Tests applying JSON patches to one fixed target, given either as nodes or as text. The three
 * tests separate success, an operation that fails while running, and a patch that is malformed. A
 * failing operation stops the patch but keeps what was done before it, whereas a malformed patch
 * is refused before its first operation takes effect.
 */
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class JsonPatcherTests
{
    /// <summary>
    /// Holds a number, an array, a null and a nested object, so paths can end at or pass through
    /// each kind of value.
    /// </summary>
    const string Target = """{"a":1,"list":[1,2,3],"none":null,"in":{"x":"5"}}""";

    /// <summary>
    /// The leading slash may be missing, the operation name may be in capitals, and "a~1b" is taken
    /// literally as a member name. The move first takes 1 out, leaving [2,3], and then inserts it
    /// at index 2, which is the end. The test operation treats the text "5" and the number 5.0 as
    /// equal.
    /// </summary>
    [Theory]
    [InlineData("""[]""", Target)]
    [InlineData(
        """[{"op":"ADD","path":"/b","value":null}]""",
        """{"a":1,"list":[1,2,3],"none":null,"in":{"x":"5"},"b":null}"""
    )]
    [InlineData(
        """[{"op":"add","path":"list/0","value":0}]""",
        """{"a":1,"list":[0,1,2,3],"none":null,"in":{"x":"5"}}"""
    )]
    [InlineData(
        """[{"op":"add","path":"/list/-","value":4}]""",
        """{"a":1,"list":[1,2,3,4],"none":null,"in":{"x":"5"}}"""
    )]
    [InlineData(
        """[{"op":"replace","path":"/in/x","value":[]}]""",
        """{"a":1,"list":[1,2,3],"none":null,"in":{"x":[]}}"""
    )]
    [InlineData("""[{"op":"remove","path":"/none"},{"op":"remove","path":"/in"}]""", """{"a":1,"list":[1,2,3]}""")]
    [InlineData(
        """[{"op":"move","from":"/list/0","path":"/list/2"}]""",
        """{"a":1,"list":[2,3,1],"none":null,"in":{"x":"5"}}"""
    )]
    [InlineData(
        """[{"op":"copy","from":"/in","path":"/a~1b"}]""",
        """{"a":1,"list":[1,2,3],"none":null,"in":{"x":"5"},"a~1b":{"x":"5"}}"""
    )]
    [InlineData("""[{"op":"test","path":"/in/x","value":5.0},{"op":"test","path":"","value":[]}]""", Target)]
    public void A_patch_changes_a_copy(string patch, string expected)
    {
        var target = JsonNode.Parse(Target)!;
        var result = JsonPatcher.ApplyTo(target, JsonNode.Parse(patch));
        Assert.Equal((JsonPatchError.None, null), (result.Error, result.Message));
        Assert.Equal(expected, result.StringResult);
        // The node passed in must stay as it was, since the changes belong to the result only.
        Assert.Equal(Target, target.ToJsonString());
    }

    /// <summary>
    /// Adding to an existing member fails instead of replacing it, and so does moving onto one. The
    /// list has three elements, so index 4 leaves a gap, and index 3 cannot be replaced. The "-"
    /// stands for the end and works only as the place of an insertion, not for removing or for a
    /// step further down.
    /// </summary>
    [Theory]
    [InlineData("""{"op":"add","path":"/a","value":2}""", "AddFail: a already exists")]
    [InlineData("""{"op":"add","path":"/list/4","value":2}""", "AddFail: Fail array insert at index 4")]
    [InlineData("""{"op":"add","path":"/a/x","value":2}""", "AddFail: Can't insert in /a/x")]
    [InlineData("""{"op":"add","path":"/list/-/x","value":2}""", "AddFail: No object to insert to")]
    [InlineData("""{"op":"add","path":"/none/x","value":2}""", "AddFail: No object to insert to")]
    [InlineData("""{"op":"add","path":"/list/1.0","value":2}""", "AddFail: Invalid index")]
    [InlineData("""{"op":"remove","path":"/list/-"}""", "RemoveFail: Can't remove from end of array")]
    [InlineData("""{"op":"remove","path":""}""", "RemoveFail: No node  in target")]
    [InlineData("""{"op":"replace","path":"/list/3","value":0}""", "ReplaceFail: Fail array replace at index 3")]
    [InlineData("""{"op":"copy","from":"/x","path":"/b"}""", "CopyFail: Element to copy not found")]
    [InlineData("""{"op":"move","from":"/a","path":"/in"}""", "MoveFail: in already exists")]
    [InlineData("""{"op":"test","path":"/a","value":2}""", "TestFail: Value comparison failed")]
    public void The_first_failing_operation_ends_the_patch(string operation, string message)
    {
        // The tested operation sits between an add and a remove of "first". If "first" is in the
        // result, the add was kept and the remove never ran.
        var patch = $$"""[{"op":"add","path":"/first","value":1},{{operation}},{"op":"remove","path":"/first"}]""";
        var result = JsonPatcher.ApplyTo(Target, patch);
        Assert.Equal(JsonPatchError.OperationFail, result.Error);
        Assert.Equal("Patch operation fail - " + message, result.Message);
        Assert.True(result.Result.Has("first"));
    }

    /// <summary>
    /// Apart from the first two cases, each patch begins with a valid removal of "a" and then
    /// breaks a rule: no operation name, an unknown one, an add without a value or a move without a
    /// source. As "a" survives, the whole patch must be checked before anything is applied.
    /// </summary>
    [Theory]
    [InlineData("""{}""")]
    [InlineData("""not json""")]
    [InlineData("""[{"op":"remove","path":"/a"},{"path":"/b"}]""")]
    [InlineData("""[{"op":"remove","path":"/a"},{"op":"delete","path":"/b"}]""")]
    [InlineData("""[{"op":"remove","path":"/a"},{"op":"add","path":"/b"}]""")]
    [InlineData("""[{"op":"remove","path":"/a"},{"op":"move","path":"/b"}]""")]
    public void An_invalid_patch_changes_nothing(string patch)
    {
        var result = JsonPatcher.ApplyTo(Target, patch);
        // Unlike a failing operation, an invalid patch carries no message.
        Assert.Equal((JsonPatchError.InvalidPatch, null), (result.Error, result.Message));
        Assert.Equal(Target, result.StringResult);
    }
}
