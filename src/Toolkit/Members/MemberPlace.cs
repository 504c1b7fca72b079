using System.Collections;
using System.Reflection;

namespace Vendral.Toolkit.Members;

/// <summary>Where a path leads in an object.</summary>
/// <param name="Member">Null for an element of a list.</param>
public abstract record MemberPlace(MemberInfo? Member)
{
    public abstract object? Value { get; set; }
}

/// <summary>An element of a list.</summary>
public sealed record ListInfo(IList List, int Index) : MemberPlace(Member: null)
{
    public override object? Value
    {
        get => List[Index];
        set => List[Index] = value;
    }
}

/// <summary>A field or a property; other members have no value.</summary>
sealed record NamedMember(MemberInfo Member, object Owner) : MemberPlace(Member)
{
    public override object? Value
    {
        get => Member is FieldInfo variable ? variable.GetValue(Owner) : (Member as PropertyInfo)?.GetValue(Owner);
        set
        {
            (Member as FieldInfo)?.SetValue(Owner, value);
            (Member as PropertyInfo)?.SetValue(Owner, value);
        }
    }
}
