using System.Globalization;
using System.Runtime.InteropServices;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Lets numbers rise from those who are hit or healed. Those of one unit come one after the other.</summary>
public sealed class DamageInfoContainer : Component, IDamageInfoContainer, IDisposable
{
    /// <summary>Real seconds between two numbers of a unit.</summary>
    const float Gap = .15f;

    /// <summary>Of one kind at once; more would hide the fight, and nobody could read them.</summary>
    const int MostShown = 30;

    /// <summary>Virtual pixels above the place where blows land.</summary>
    const float StartOffsetY = 15;

    /// <param name="Start">By the battle's clock.</param>
    readonly record struct Query(Node Template, Entity Entity, int? Value, double Start);

    readonly List<Query> queries = [];

    /// <summary>From when on each unit may show its next number, by the real clock.</summary>
    readonly Dictionary<Entity, double> delays = [];

    /// <summary>By template. They stay in the tree, since a battle shows hundreds a second.</summary>
    readonly Dictionary<Node, List<DamageInfoItem>> items = [];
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
        var whole = value is { } exact ? (int)MathF.Round(exact) : default(int?);
        // healing without a look of its own comes as damage below 0
        if (whole <= 0 || preloader.GetPrefab(key) is not { } template)
            return;
        ref var free = ref CollectionsMarshal.GetValueRefOrAddDefault(delays, entity, out _);
        var delay = Math.Max(0, free - Loop.Real.Now);
        free = Loop.Real.Now + delay + Gap;
        queries.Add(new(template, entity, whole, Loop.Scaled.Now + delay));
    }

    public void Dispose()
    {
        queries.Clear();
        delays.Clear();
        foreach (var item in items.Values.SelectMany(made => made))
            item.Node.Destroy();
        items.Clear();
    }

    protected override void LateUpdate()
    {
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
        if (query.Value is { } value)
            item.SetValue(CollectionsMarshal.GetValueRefOrAddDefault(texts, value, out _) ??= Text(value));
        item.Rise(cameras.Value.WorldToScreenPoint(view.HitPosition) + new Vector2(0, StartOffsetY));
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
        return made[^1];
    }

    static string Text(int value) => value.ToString(CultureInfo.InvariantCulture);
}

/// <summary>A number that rises and fades. It is switched off while it is free for the next one.</summary>
public sealed class DamageInfoItem : Component
{
    const float MoveDeltaY = 20;
    const float RiseTime = .5f;
    const float FadeTime = .2f;

    readonly Label valueText = null!;
    Vector2 start;
    float age;

    public void SetValue(string value) => valueText.Text = value;

    /// <param name="from">In virtual pixels.</param>
    public void Rise(Vector2 from)
    {
        Node.World = from;
        (start, age) = (Node.Place, 0);
        valueText.Colour = Colour.White;
        On = valueText.On = true;
    }

    protected override void Update()
    {
        age += Loop.Scaled.Delta;
        On = valueText.On = age < RiseTime;
        if (!On)
            return;
        Node.Place = start + new Vector2(0, MoveDeltaY * Ease.OutQuad.At(age / RiseTime));
        valueText.Colour = Colour.White.Fade(Math.Min(1, (RiseTime - age) / FadeTime));
    }
}
