using System.Reflection;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore.Core;
using BlueprintComponent = Vendral.Game.Blueprints.Component;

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
        select (Plain(member.DeclaringType), member.Name),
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

    [Fact]
    public void Authors_learn_what_has_no_effect_in_a_blueprint()
    {
        using var game = new Context(new());
        var idle =
            from kind in new KindGuide().Find()
            from member in kind.Members
            where member.Summary.StartsWith("No effect", StringComparison.Ordinal)
            select $"{kind.Name}.{member.Name}".ToLowerInvariant();
        var unread =
            from type in typeof(BlueprintData).Assembly.GetTypes()
            where !type.IsAbstract
            where type.IsAssignableTo(typeof(EcsBlueprintData)) || type.IsAssignableTo(typeof(BlueprintComponent))
            from property in type.GetProperties()
            where property.CanWrite && !IsRead(property)
            let kind = type.Name.Replace("BlueprintData", "").Replace("Action", "")
            select $"{kind}.{property.Name}".ToLowerInvariant();

        Assert.Equal(unread.Order(), idle.Order());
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

    /// <summary>By itself, as what it overrides, or through an interface.</summary>
    bool IsRead(PropertyInfo property) =>
        property
            .DeclaringType!.GetInterfaces()
            .Append(property.DeclaringType)
            .Append(property.GetMethod!.GetBaseDefinition().DeclaringType)
            .Any(type => read.Contains((Plain(type), property.GetMethod.Name)));

    static Type? Plain(Type? type) => type is { IsGenericType: true } ? type.GetGenericTypeDefinition() : type;
}
