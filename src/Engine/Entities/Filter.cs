using System.Collections;
using System.Runtime.CompilerServices;

namespace Vendral.Engine;

/// <summary>Says which components the entities of a system's filter field have.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WithAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}

/// <summary>Says which components they lack.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WithoutAttribute(params Type[] types) : Attribute
{
    public Type[] Types => types;
}

/// <summary>
/// The entities with certain components, in the order in which they came to have them. A walk sees the entities of
/// its beginning: what enters or leaves meanwhile is told and counts when the outermost walk has ended, and those
/// destroyed stay in it, so a walk tests <see cref="Entity.Exists"/> where that may happen.
/// </summary>
public sealed class Filter : IEnumerable<Entity>
{
    internal readonly record struct Member(int Id, ushort Age);

    readonly World world;
    readonly Holders[] with;
    readonly Holders[] without;
    readonly Queue<(Member Member, bool Enters)> waiting = [];
    Member[] members = new Member[16];

    /// <summary>By the entity's number: its place among the members, counted from 1.</summary>
    int[] places = [];
    int end;
    int holes;

    /// <summary>Before this place there are no holes.</summary>
    int firstHole;
    int walks;

    internal Filter(World world, Holders[] with, Holders[] without)
    {
        this.world = world;
        this.with = with;
        this.without = without;
        foreach (var kind in with)
            kind.With.Add(this);
        foreach (var kind in without)
            kind.Without.Add(this);
    }

    /// <summary>Runs inside the call that adds the last missing component, or takes the last excluded one.</summary>
    public event Action<Entity>? Entered;

    /// <summary>Runs before the component is gone, so that it can still be read.</summary>
    public event Action<Entity>? Left;

    public int Count => end - holes;

    /// <summary>The one that is in it for the longest time, or no entity.</summary>
    public Entity First
    {
        get
        {
            CloseGaps();
            return end == 0 ? default : this[0];
        }
    }

    Entity this[int index] => new(world, members[index].Id, members[index].Age);

    public Walk GetEnumerator() => new(this);

    /// <summary>
    /// A walk with two of the components at hand, for what goes through thousands: it costs about three times a loop
    /// over two arrays.
    /// </summary>
    public Each<TOne, TTwo> Each<TOne, TTwo>()
        where TOne : struct
        where TTwo : struct => new(this, world);

    IEnumerator<Entity> IEnumerable<Entity>.GetEnumerator()
    {
        var count = Begin().Length;
        try
        {
            for (var i = 0; i < count; i++)
                yield return this[i];
        }
        finally
        {
            End();
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => ((IEnumerable<Entity>)this).GetEnumerator();

    internal bool Asks(Type[] with, Type[] without) => Same(this.with, with) && Same(this.without, without);

    /// <summary>Whether the entity belongs here now, or did before it got <paramref name="but"/>.</summary>
    internal bool Matches(int id, Holders? but = null)
    {
        foreach (var kind in with)
            if (!kind.Has(id))
                return false;
        foreach (var kind in without)
            if (kind != but && kind.Has(id))
                return false;
        return true;
    }

    internal void Enter(Entity entity) => Change(new(entity.Id, entity.Age), true);

    internal void Leave(Entity entity) => Change(new(entity.Id, entity.Age), false);

    void Change(Member member, bool enters)
    {
        if (walks > 0)
        {
            waiting.Enqueue((member, enters));
            return;
        }
        CatchUp();
        Apply(member, enters);
    }

    /// <summary>Makes up for the changes that waited for a walk, in their order.</summary>
    void CatchUp()
    {
        while (walks == 0 && waiting.TryDequeue(out var change))
            // who came and went, or was destroyed, within one walk was never here
            if (!change.Enters || (world.Holds(change.Member.Id, change.Member.Age) && Matches(change.Member.Id)))
                Apply(change.Member, change.Enters);
    }

    void Apply(Member member, bool enters)
    {
        if (member.Id >= places.Length)
            Array.Resize(ref places, Math.Max(places.Length * 2, member.Id + 64));
        ref var place = ref places[member.Id];
        if (enters == (place > 0 && members[place - 1] == member))
            return;
        if (enters)
        {
            // one that is only counted is never walked, and would grow for ever
            if (end == members.Length && holes > end / 2)
                CloseGaps();
            if (end == members.Length)
                Array.Resize(ref members, end * 2);
            members[end] = member;
            place = ++end;
        }
        else
        {
            firstHole = Math.Min(firstHole, place - 1);
            members[place - 1] = default;
            place = 0;
            holes++;
        }
        Tell(enters ? Entered : Left, new(world, member.Id, member.Age));
    }

    void Tell(Action<Entity>? handlers, Entity entity)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(entity);
            }
            catch (Exception e)
            {
                Log.Error("Entities", e);
            }
        }
    }

    internal ReadOnlySpan<Member> Begin()
    {
        CloseGaps();
        walks++;
        return members.AsSpan(0, end);
    }

    internal void End()
    {
        walks--;
        CatchUp();
    }

    /// <summary>Moves up those behind the ones that left.</summary>
    void CloseGaps()
    {
        if (holes == 0)
            return;
        var to = firstHole;
        for (var from = to; from < end; from++)
        {
            if (members[from].Age == 0)
                continue;
            members[to++] = members[from];
            places[members[from].Id] = to;
        }
        end = firstHole = to;
        holes = 0;
    }

    static bool Same(Holders[] kinds, Type[] types)
    {
        if (kinds.Length != types.Length)
            return false;
        foreach (var type in types)
        {
            var number = Kinds.Of(type);
            var found = false;
            foreach (var kind in kinds)
                found |= kind.Kind == number;
            if (!found)
                return false;
        }
        return true;
    }

    public ref struct Walk
    {
        readonly Filter filter;
        readonly World world;
        readonly ReadOnlySpan<Member> members;
        int index = -1;

        internal Walk(Filter filter)
        {
            this.filter = filter;
            world = filter.world;
            members = filter.Begin();
        }

        public readonly Entity Current
        {
            [MethodImpl(MethodImplOptions.AggressiveInlining)]
            get => new(world, members[index].Id, members[index].Age);
        }

        public bool MoveNext() => ++index < members.Length;

        public readonly void Dispose() => filter.End();
    }
}
