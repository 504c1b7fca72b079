/*
 * Tests a JSON reader that drops each value which does not fit, keeps everything around it and
 * reports the path of what it dropped. Each case reads the damaged text and compares the result
 * with an ordinary deserialization of the text that should be left.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class ForgivingJsonTests
{
    /// <summary>
    /// A null for a non-nullable member is passed over without a report, while the nullable Note
    /// takes it. A null in All is removed and reported, but Slots allows nulls and keeps its own.
    /// </summary>
    [Theory]
    [InlineData("""{"on":null,"name":null,"note":null,"level":2}""", """{"level":2,"note":null}""", "")]
    [InlineData("""{"on":"yes","level":2}""", """{"level":2}""", "on")]
    [InlineData("""{"coins":"many","level":2}""", """{"level":2}""", "coins")]
    [InlineData("""{"day":"Someday","level":2}""", """{"level":2}""", "day")]
    [InlineData("""{"next":{"level":[],"on":false}}""", """{"next":{"on":false}}""", "next.level")]
    [InlineData("""{"all":[{"level":1e99,"name":"a"},7]}""", """{"all":[{"name":"a"}]}""", "all[1] all[0].level")]
    [InlineData("""{"byId":{"1":5,"2":{},"x":6}}""", """{"byId":{"1":5}}""", "byId.2 byId.x")]
    [InlineData("""{"all":[null,{}],"slots":[null,"a"]}""", """{"all":[{}],"slots":[null,"a"]}""", "all[0]")]
    public void A_wrong_value_costs_only_itself(string stored, string kept, string damaged)
    {
        List<string> paths = [];
        var options = new JsonSerializerOptions(JsonSerializerDefaults.Web);

        var read = new ForgivingJson(options, paths.Add).Read<Entry>(JsonNode.Parse(stored));

        // Entry has no equality by value, so both objects are compared as serialized text.
        Assert.Equal(
            JsonSerializer.Serialize(JsonSerializer.Deserialize<Entry>(kept, options)),
            JsonSerializer.Serialize(read)
        );
        Assert.Equal(damaged, string.Join(' ', paths));
    }

    sealed class Entry
    {
        /// <summary>
        /// Defaults such as true and 1 differ from the type's zero value, so a dropped value that
        /// reset its member would show.
        /// </summary>
        public bool On { get; init; } = true;
        public int Level { get; init; } = 1;
        public PInt Coins { get; init; }
        public string Name { get; init; } = "new";
        public string? Note { get; init; } = "none";

        [JsonConverter(typeof(JsonStringEnumConverter))]
        public DayOfWeek Day { get; init; }
        public Entry? Next { get; init; }
        public List<Entry> All { get; init; } = [];
        public string?[] Slots { get; init; } = [];
        public Dictionary<int, int> ById { get; init; } = [];
    }
}
