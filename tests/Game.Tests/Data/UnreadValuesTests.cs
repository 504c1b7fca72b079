using System.Reflection;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore.Core;

namespace Vendral.Game.Tests.Data;

/// <summary>Who changes a value of the balance must see a difference.</summary>
public sealed class UnreadValuesTests
{
    const BindingFlags own =
        BindingFlags.Instance
        | BindingFlags.Static
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    readonly HashSet<(Type?, string)> read =
    [
        .. from type in typeof(BalanceFile).Assembly.GetTypes().Concat(typeof(BaseKey).Assembly.GetTypes())
        from method in type.GetMembers(own).OfType<MethodBase>()
        from member in CodeReader.MembersIn(method)
        where member is MethodInfo
        select (member.DeclaringType, member.Name),
    ];

    [Fact]
    public void The_balance_says_nothing_that_the_game_does_not_read()
    {
        using var game = new Context(new());
        var unread = new SortedSet<string>();
        foreach (var file in BalanceFile.All)
        {
            // the first reading fills the settings
            file.Load();
            Look(file.Model, JsonNode.Parse(Assets.Find(BalanceFile.PathOf(file.Name))!.Text), file.Name, unread);
        }

        Assert.Equal("", string.Join(", ", unread));
    }

    void Look(Type type, JsonNode? value, string file, SortedSet<string> unread)
    {
        var known = Config<CardsConfig>.Settings.GetTypeInfo(type);
        if (value is JsonArray list && known.ElementType is { } item)
            foreach (var entry in list)
                Look(item, entry, file, unread);
        if (type == typeof(BaseReward) && Granter.Parse(value) is [{ } reward])
            known = Config<CardsConfig>.Settings.GetTypeInfo(reward.GetType());
        if (value is not JsonObject record || known.Kind != JsonTypeInfoKind.Object)
            return;
        foreach (var member in known.Properties.Where(member => record.ContainsKey(member.Name)))
        {
            if (member.AttributeProvider is PropertyInfo property && !IsRead(property))
                unread.Add($"{file}: {member.Name}");
            Look(member.PropertyType, record[member.Name], file, unread);
        }
    }

    /// <summary>By itself or through an interface.</summary>
    bool IsRead(PropertyInfo property) =>
        property
            .DeclaringType!.GetInterfaces()
            .Append(property.DeclaringType)
            .Any(type => read.Contains((type, $"get_{property.Name}")));
}
