using System.Globalization;
using System.Runtime.InteropServices;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>
/// Lets numbers rise from those who are hit or healed. Blows that follow each other closely make one number, and none is
/// printed over a face or anything else that is to be read.
/// </summary>
public sealed class DamageInfoContainer : Component, IDamageInfoContainer, IDisposable
{
    /// <summary>Real seconds between two numbers of a unit.</summary>
    const float Gap = .35f;

    /// <summary>Of one kind at once; more would hide the fight, and nobody could read them.</summary>
    const int MostShown = 16;

    /// <summary>Of the health of whoever is hit: less is written small.</summary>
    const float Heavy = .12f;
    const float SmallSize = .76f;

    /// <summary>Less than this is not worth a number when so many are on their way.</summary>
    const float Scratch = .04f;
    const int Many = 5;

    /// <summary>Seconds for which a number waits for room. With still more blows it would tell of one that nobody has struck.</summary>
    const float Patience = 1;

    /// <summary>From the middle of a bar with its star, which leave no room above, to where a number beside them begins.</summary>
    const float BesideStar = 36;

    /// <summary>Above the place where blows land.</summary>
    const float StartOffsetY = 15 / Canvas.Scale;

    /// <param name="Start">By the battle's clock, when it may be shown.</param>
    readonly record struct Query(Node Template, Entity Entity, float Value, double Start);

    /// <summary>
    /// Where a number may begin: in its own widths and heights from the blow, and so much further aside; the best place
    /// first. Further away nobody would know whose it is.
    /// </summary>
    static readonly (Vector2 Own, float Aside)[] spots =
    [
        (new(0, 0), 0),
        (new(-1, 0), 0),
        (new(1, 0), 0),
        (new(0, 1), 0),
        (new(-1, 1), 0),
        (new(1, 1), 0),
        (new(-.5f, 0), -BesideStar),
        (new(.5f, 0), BesideStar),
    ];

    /// <summary>How far a number rises.</summary>
    readonly float moveDeltaY = 20;
    readonly List<Query> queries = [];

    /// <summary>From when on each unit may show its next number, by the real clock.</summary>
    readonly Dictionary<Entity, double> delays = [];

    /// <summary>By template. They stay in the tree, since a battle shows hundreds a second.</summary>
    readonly Dictionary<Node, List<DamageInfoItem>> items = [];
    readonly Dictionary<int, string> texts = [];
    DamageInfoPreloader preloader = null!;
    FieldSpace? space;

    public void Init(FieldSpace space)
    {
        this.space = space;
        preloader = DI.Need<BattlePreloadManager>().DamageInfos;
        DI.Add<IDamageInfoContainer>(this, "core");
    }

    /// <param name="value">None for the text of the key's template.</param>
    public void ShowInfo(DamageInfoKey key, Entity entity, float? value = null)
    {
        // healing without a look of its own comes as damage below 0
        if (value <= 0 || preloader.GetPrefab(key) is not { } template)
            return;
        var amount = value ?? 0;
        for (var i = 0; i < queries.Count; i++)
            if (queries[i].Entity == entity && queries[i].Template == template)
            {
                queries[i] = queries[i] with { Value = queries[i].Value + amount };
                return;
            }
        ref var free = ref CollectionsMarshal.GetValueRefOrAddDefault(delays, entity, out _);
        var delay = Math.Max(0, free - Loop.Real.Now);
        free = Loop.Real.Now + delay + Gap;
        queries.Add(new(template, entity, amount, Loop.Scaled.Now + delay));
    }

    public void Dispose()
    {
        queries.Clear();
        delays.Clear();
        foreach (var item in items.Values.SelectMany(made => made))
            item.Node.Destroy();
        items.Clear();
        space?.Numbers.Clear();
    }

    protected override void LateUpdate()
    {
        if (space == null)
            return;
        space.Numbers.RemoveAll(static item => !item.On);
        var waiting = 0;
        for (var i = 0; i < queries.Count; i++)
            // a frame after the blow, when the bar that it has brought up is there
            if (queries[i].Entity.Exists && (queries[i].Start >= Loop.Scaled.Now || !IsDone(queries[i], space)))
                queries[waiting++] = queries[i];
        queries.RemoveRange(waiting, queries.Count - waiting);
        foreach (var (entity, free) in delays)
            if (free < Loop.Real.Now)
                delays.Remove(entity);
    }

    /// <summary>Shows a number that is worth it. One for which there is no room waits a little, and takes in the next blows.</summary>
    bool IsDone(Query query, FieldSpace space)
    {
        if (!query.Entity.Try<UnitController>(out var unit) || unit.View is not { } view)
            return true;
        if (view.Node.Get<UnitViewController>() is { StandsBehind: true })
            return true;
        var whole = (int)MathF.Round(query.Value);
        var weight = query.Value == 0 ? 1 : query.Value / query.Entity.Get<Gauge<HealthRule>>().TotalValue;
        if ((whole == 0 && query.Value > 0) || (weight < Scratch && space.Numbers.Count >= Many))
            return true;
        if (Take(query.Template) is not { } item)
            return true;
        if (whole > 0)
            item.SetValue(CollectionsMarshal.GetValueRefOrAddDefault(texts, whole, out _) ??= Text(whole));
        item.Node.Scale = new(weight < Heavy ? SmallSize : 1);
        var blow = space.ToLocal(view.DamageInfoPosition) + new Vector2(0, StartOffsetY);
        if (FindRoom(space, blow, item.Size) is not { } start)
            return Loop.Scaled.Now - query.Start > Patience;
        item.Rise(start, moveDeltaY);
        space.Numbers.Add(item);
        return true;
    }

    Vector2? FindRoom(FieldSpace space, Vector2 near, Vector2 size)
    {
        foreach (var (own, aside) in spots)
            if (near + own * size + new Vector2(aside, 0) is var start && IsFree(space, start, size))
                return start;
        return null;
    }

    bool IsFree(FieldSpace space, Vector2 start, Vector2 size)
    {
        foreach (var other in space.Numbers)
            if (other.IsInTheWay(start, size, moveDeltaY))
                return false;
        var way = DamageInfoItem.Way(start, size, moveDeltaY);
        return !space.HasBar(way) && !space.HasLabel(way) && !space.HasFace(way);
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
