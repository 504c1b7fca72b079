/*
 * Tests access to members by textual path, method calls bound to text arguments, type lookup by
 * stored name, and collections stored as JSON arrays. Troupe and Actor are the objects being
 * reached into: an actor sits one level below a troupe, so paths and search depth have something
 * to cross.
 */
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Backend;
using Vendral.Toolkit.Members;

namespace Vendral.GameCore.Tests;

public sealed class MemberBindingTests
{
    /// <summary>
    /// The "Array.data[i]" part picks an element of a list as well as of an array. For an unknown
    /// member, reading gives null and writing returns false.
    /// </summary>
    [Theory]
    [InlineData("Size", 1)]
    [InlineData("Leader.Speeds.Array.data[2]", 30)]
    [InlineData("Others.Array.data[0].Speeds.Array.data[1]", 20)]
    [InlineData("Leader.Nothing", null)]
    public void A_path_reads_and_writes_one_place(string path, int? value)
    {
        var troupe = new Troupe();

        Assert.Equal(value, ReflectionUtils.GetValue(troupe, path));
        Assert.Equal(value != null, ReflectionUtils.SetValue(troupe, path, 7));
        Assert.Equal(value == null ? null : 7, ReflectionUtils.GetValue(troupe, path));
    }

    /// <summary>
    /// Texts that cannot be read become the default of their parameter type: 0, False or Sunday.
    /// </summary>
    [Theory]
    [InlineData("3", "2,5", "true", "Friday", "3 25 True Friday")]
    [InlineData("three", "", "yes", "Someday", "0 0 False Sunday")]
    public void A_bound_method_gets_its_arguments_from_texts(
        string steps,
        string pace,
        string bows,
        string day,
        string done
    )
    {
        // Walk belongs to the actor below the troupe, so the default depth misses it and a depth
        // of 2 finds it. Single also shows that the actor in Others adds no second result.
        Assert.Empty(ReflectionUtils.GetMembersByAttribute<CueAttribute>(typeof(Troupe)));
        var bound = Assert.Single(ReflectionUtils.GetMembersByAttribute<CueAttribute>(typeof(Troupe), maxDepth: 2));
        foreach (var (parameter, text) in bound.Parameters.Zip([steps, pace, bows, day]))
            parameter.Value = text;

        Assert.Equal("Leader/Walk", bound.Path);
        // The clone must carry the argument texts along, or Walk would not receive them.
        Assert.Equal(done, ReflectionUtils.InvokeMember<CueAttribute>(new Troupe(), bound.Clone()));
        // ToString exists but lacks the attribute, so it is not called and the answer is null.
        Assert.Null(ReflectionUtils.InvokeMember<CueAttribute>(new Troupe(), new("Leader/ToString", null, null, null)));
    }

    /// <summary>
    /// FileStream is a real type and is still not found. For a generic type the argument counts
    /// too: a list is found with one element type and refused with another.
    /// </summary>
    [Theory]
    [InlineData(typeof(int[]), true)]
    [InlineData(typeof(List<TRZAFeatureConfig>), true)]
    [InlineData(typeof(FileStream), false)]
    [InlineData(typeof(List<FeatureStorage>), false)]
    public void A_stored_name_finds_only_registered_types(Type type, bool isFound)
    {
        using var stage = new Stage();

        var stored = new MemberData("a", null, null, null) { ReturnTypeName = type.AssemblyQualifiedName.Needed() };

        Assert.Equal(isFound ? type : null, stored.ReturnType);
    }

    /// <summary>
    /// Of two equal keys the later value wins, so "a" ends as 2. If the arrays differ in length,
    /// nothing is read and the old content stays.
    /// </summary>
    [Theory]
    [InlineData("""["a","b"]""", "[1,2]", """["a","b"]""", "[1,2]")]
    [InlineData("""["a","a"]""", "[1,2]", """["a"]""", "[2]")]
    [InlineData("""["a","b"]""", "[1,2,3]", """["old"]""", "[9]")]
    public void A_dictionary_is_stored_as_two_arrays(string keys, string values, string keysAfter, string valuesAfter)
    {
        var dictionary = new SerializableDictionary<string, int> { ["old"] = 9 };

        dictionary.FromJson(Json.Parse($$"""{"m_keys":{{keys}},"m_values":{{values}}}"""));

        Assert.Equal($$"""{"m_keys":{{keysAfter}},"m_values":{{valuesAfter}}}""", dictionary.ToJson().ToJsonString());
    }

    [Fact]
    public void Records_of_values_and_sets_come_back()
    {
        const string Stored = """{"m_keys":[1],"m_values":[{"data":[2,3]}]}""";
        // The third type argument wraps each value in an object with a "data" member, so an array
        // is not stored directly inside the array of values.
        var lists = new SerializableDictionary<int, int[], SerializableDictionary.Storage<int[]>>();
        var set = new SerializableHashSet<string> { "old" };

        lists.FromJson(Json.Parse(Stored));
        // The repeated "x" is kept once, and the earlier "old" is replaced, not merged.
        set.FromJson(Json.Parse("""{"m_keys":["x","x","y"]}"""));

        Assert.Equal(Stored, lists.ToJson().ToJsonString());
        Assert.Equal("""{"m_keys":["x","y"]}""", set.ToJson().ToJsonString());
    }

    [AttributeUsage(AttributeTargets.Method)]
    sealed class CueAttribute : Attribute;

    sealed class Troupe
    {
        public int Size = 1;

        [JsonInclude]
        public Actor Leader { get; } = new();
        public Actor[] Others { get; } = [new()];
    }

    sealed class Actor
    {
        public List<int> Speeds { get; } = [10, 20, 30];

        /// <summary>
        /// Multiplying by ten turns 2.5 into 25, which proves that "2,5" was read with a decimal
        /// comma and keeps the expected text free of a separator that depends on culture.
        /// </summary>
        [Cue]
        public string Walk(int steps, float pace, bool bows, DayOfWeek day) => $"{steps} {pace * 10} {bows} {day}";
    }
}
