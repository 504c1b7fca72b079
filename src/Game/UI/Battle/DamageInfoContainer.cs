using System.Globalization;
using System.Runtime.InteropServices;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Lets numbers rise from those who are hit or healed. Those of one unit come one after the other, and none is printed over another.</summary>
public sealed class DamageInfoContainer : Component, IDamageInfoContainer, IDisposable
{
    /// <summary>Real seconds between two numbers of a unit.</summary>
    const float Gap = .15f;

    /// <summary>Of one kind at once; more would hide the fight, and nobody could read them.</summary>
    const int MostShown = 30;

    /// <summary>Virtual pixels above the place where blows land.</summary>
    const float StartOffsetY = 15;

    /// <param name="Start">By the battle's clock.</param>
    readonly record struct Query(Node Template, Entity Entity, string Text, double Start);

    /// <summary>Where a number may begin, in its own widths and heights from the blow; the best place first.</summary>
    static readonly Vector2[] spots =
    [
        .. from y in (int[])[0, 1, -1, 2, -2, 3]
        from x in (int[])[0, -1, 1]
        orderby Math.Abs(y) + 1.5f * Math.Abs(x)
        select new Vector2(x, y),
    ];

    readonly List<Query> queries = [];

    /// <summary>From when on each unit may show its next number, by the real clock.</summary>
    readonly Dictionary<Entity, double> delays = [];

    /// <summary>By template. They stay in the tree, since a battle shows hundreds a second.</summary>
    readonly Dictionary<Node, List<DamageInfoItem>> items = [];
    readonly List<DamageInfoItem> rising = [];
    readonly Dictionary<int, string> texts = [];
    readonly LazyInject<CamerasController> cameras = new();
    DamageInfoPreloader preloader = null!;

    public void Init()
    {
        preloader = DI.Need<BattlePreloadManager>().DamageInfos;
        DI.Add<IDamageInfoContainer>(this, "core");
    }

    public void ShowInfo(DamageInfoKey key, Entity entity, float? value = null)
    {
        if (value is not { } exact)
            ShowInfo(key, entity, "");
        // healing without a look of its own comes as damage below 0
        else if ((int)MathF.Round(exact) is > 0 and var whole)
            ShowInfo(key, entity, CollectionsMarshal.GetValueRefOrAddDefault(texts, whole, out _) ??= Text(whole));
    }

    /// <param name="value">Empty for the text of the key's template.</param>
    public void ShowInfo(DamageInfoKey key, Entity entity, string value)
    {
        if (preloader.GetPrefab(key) is not { } template)
            return;
        ref var free = ref CollectionsMarshal.GetValueRefOrAddDefault(delays, entity, out _);
        var delay = Math.Max(0, free - Loop.Real.Now);
        free = Loop.Real.Now + delay + Gap;
        queries.Add(new(template, entity, value, Loop.Scaled.Now + delay));
    }

    public void Dispose()
    {
        queries.Clear();
        delays.Clear();
        foreach (var item in items.Values.SelectMany(made => made))
            item.Node.Destroy();
        items.Clear();
        rising.Clear();
    }

    protected override void LateUpdate()
    {
        rising.RemoveAll(static item => !item.On);
        var waiting = 0;
        for (var i = 0; i < queries.Count; i++)
            if (queries[i].Start <= Loop.Scaled.Now)
                Show(queries[i]);
            else if (queries[i].Entity.Exists)
                queries[waiting++] = queries[i];
        queries.RemoveRange(waiting, queries.Count - waiting);
        foreach (var (entity, free) in delays)
            if (free < Loop.Real.Now)
                delays.Remove(entity);
    }

    void Show(Query query)
    {
        if (!query.Entity.Try<UnitController>(out var unit) || unit.View is not { } view)
            return;
        if (Take(query.Template) is not { } item)
            return;
        item.SetValue(query.Text);
        var blow = cameras.Value.WorldToScreenPoint(view.HitPosition + view.Node.Shift) + new Vector2(0, StartOffsetY);
        // one for which there is no room could not be read anyway
        if (FindRoom(Node.ToLocal(blow), item.Size) is not { } start)
            return;
        item.Rise(start);
        rising.Add(item);
    }

    Vector2? FindRoom(Vector2 near, Vector2 size)
    {
        foreach (var spot in spots)
            if (IsFree(near + spot * size, size))
                return near + spot * size;
        return null;
    }

    bool IsFree(Vector2 start, Vector2 size)
    {
        foreach (var other in rising)
            if (other.IsInTheWay(start, size))
                return false;
        return true;
    }

    DamageInfoItem? Take(Node template)
    {
        var made = CollectionsMarshal.GetValueRefOrAddDefault(items, template, out _) ??= [];
        foreach (var item in made)
            if (!item.On)
                return item;
        if (made.Count == MostShown)
            return null;
        made.Add(template.Copy(Node).Need<DamageInfoItem>());
        made[^1].Rest();
        return made[^1];
    }

    static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);
}
