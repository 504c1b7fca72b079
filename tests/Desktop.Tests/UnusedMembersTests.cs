using System.Reflection;
using System.Runtime.CompilerServices;
using Vendral.Clans.Core;
using Vendral.Desktop.Tours;
using Vendral.Game.State;
using Vendral.Game.Tests;
using Vendral.GameCore;
using Vendral.Server;
using Vendral.Toolkit.Members;

namespace Vendral.Desktop.Tests;

/// <summary>
/// Who reads a class should not have to learn what the game never calls; the toolkit is the place for that. What the list
/// still has are nearly all names that are given and hang on their class: its events, what its private parts know, and
/// members of interfaces.
/// </summary>
public sealed class UnusedMembersTests
{
    const BindingFlags own =
        BindingFlags.Instance
        | BindingFlags.Static
        | BindingFlags.Public
        | BindingFlags.NonPublic
        | BindingFlags.DeclaredOnly;

    /// <summary>Templates and settings make values of their texts by this one.</summary>
    const string FromText = "Parse";

    static readonly Assembly[] parts =
    [
        typeof(Node).Assembly,
        typeof(VNGC).Assembly,
        typeof(ClanCore).Assembly,
        typeof(GameState).Assembly,
        typeof(LocalServer).Assembly,
    ];

    static readonly HashSet<(Module, int)> called =
    [
        .. from type in parts
            .Append(typeof(Visit).Assembly)
            .Append(typeof(ReflectionTypes).Assembly)
            .SelectMany(TypesIn)
        from caller in type.GetMembers(own).OfType<MethodBase>()
        from member in CodeReader.MembersIn(caller)
        where Id(member) != Id(caller)
        select Id(member),
    ];

    /// <summary>What answers an interface is called through it, and who calls the answer needs the interface's member.</summary>
    static readonly HashSet<(Module, int)> answering =
    [
        .. from type in parts.SelectMany(TypesIn)
        from answer in AnswersOf(type)
        from method in IsCalled(answer.Method) ? new[] { answer.Method, answer.Asked } : [answer.Method]
        select Id(method),
    ];

    /// <summary>The list of those from before, "unused.txt", only gets shorter.</summary>
    [Fact]
    public void Nothing_new_stands_there_without_a_user()
    {
        var known = File.ReadLines(Path.Combine(AppContext.BaseDirectory, "unused.txt")).ToHashSet();
        var unused =
            from type in parts.SelectMany(TypesIn)
            where !IsGenerated(type) && !type.IsSubclassOf(typeof(Delegate))
            from member in type.GetMembers(own)
            where !IsGenerated(member) && member.Name != FromText
            let methods = MethodsOf(member)
            where methods.Length > 0 && !methods.Any(method => IsCalled(method) || answering.Contains(Id(method)))
            select $"{type.Name}.{member.Name}";

        var added = unused.Distinct().Where(name => !known.Contains(name)).Order(StringComparer.Ordinal).ToList();
        Assert.True(added.Count == 0, $"Nobody calls\n{string.Join('\n', added)}");
    }

    /// <summary>The same for a member of a generic type, whatever that is made of.</summary>
    static (Module, int) Id(MemberInfo member) => (member.Module, member.MetadataToken);

    static Type[] TypesIn(Assembly assembly) => assembly.GetTypes();

    /// <summary>Empty for what is not looked at: files fill properties that can be set.</summary>
    static MethodInfo[] MethodsOf(MemberInfo member) =>
        member switch
        {
            PropertyInfo { CanWrite: false } property => property.GetAccessors(true),
            EventInfo happening => [happening.AddMethod!],
            MethodInfo { IsSpecialName: false } method => [method],
            _ => [],
        };

    static bool IsCalled(MethodInfo method) =>
        called.Contains(Id(method))
        || method.GetBaseDefinition().DeclaringType != method.DeclaringType
        || method.IsDefined(typeof(PreserveBaseOverridesAttribute))
        // a private answer to an interface
        || method.Name.Contains('.');

    /// <summary>The methods of a type that answer interfaces, and which member each answers.</summary>
    static IEnumerable<(MethodInfo Method, MethodInfo Asked)> AnswersOf(Type type)
    {
        if (type.IsInterface)
            return [];
        // a generic struct does not tell before its types are known
        if (type.ContainsGenericParameters && type.IsValueType)
            return type.GetMethods(own)
                .Join(
                    type.GetInterfaces().SelectMany(i => i.GetMethods()),
                    m => m.Name,
                    m => m.Name,
                    (m, asked) => (m, asked)
                );
        return type.GetInterfaces()
            .Select(type.GetInterfaceMap)
            .SelectMany(map => map.TargetMethods.Zip(map.InterfaceMethods))
            .Where(answer => answer.First != null)
            .Select(answer => (answer.First!, answer.Second));
    }

    static bool IsGenerated(MemberInfo? member) =>
        member != null
        && (
            member.Name.Contains('<')
            || member.IsDefined(typeof(CompilerGeneratedAttribute))
            || IsGenerated(member.DeclaringType)
        );
}
