using System.Diagnostics.CodeAnalysis;
using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

static class KeyNames
{
    /// <summary>All keys that a class lists, by the names of its fields. Files may write those in place of an id.</summary>
    public static IReadOnlyDictionary<string, T> In<T>(
        [DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicFields)] Type list
    )
        where T : BaseKey => list.GetFields().ToDictionary(field => field.Name, field => (T)field.GetValue(null)!);
}
