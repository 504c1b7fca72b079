using R3;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>The stack of open screens, and the closed ones that are kept for their next opening.</summary>
public sealed class RouterModule(RouterConfig config) : IDisposable
{
    const string ControllerName = "--- Router Controller ---";

    readonly List<RoutContainer> routs = [];
    RouterController? controller;
    bool routsViewState = true;

    public Subject<RoutData> OnStartLoadRout { get; } = new();
    public RoutContainer? CurrentRout => routs.LastOrDefault();
    public int RoutsDepth => routs.Count;
    public LiveList<RoutContainer> CurrentRouts { get; } = new();

    public bool IsOpen(RoutKey key) => routs.Exists(r => r.Data.Id == (string?)key);

    public async Task<RoutContainer?> GoToAsync(RoutKey routKey, bool isFirstRout)
    {
        var host = Controller();
        if (isFirstRout)
            ClearRouts();
        if (config.GetRout(routKey) is not { } data)
            return null;
        OnStartLoadRout.OnNext(data);
        var container = host.GetOrCreateContainer(data);
        container.SetSortOrder(data.SortOrder ?? config.GetRoutSortOrder(data) + routs.Count);
        container.ClearDisp();
        container.SetRoutData(data);
        await container.Init();
        container.SetActive(true);
        await container.PostInit();
        if (data.HidePrevRout && CurrentRout is { } below)
        {
            below.Hide();
            CurrentRouts.Remove(below);
        }
        routs.Add(container);
        CurrentRouts.Insert(0, container);
        return container;
    }

    /// <summary>Closes the top screen and shows the one below.</summary>
    public async Task<RoutContainer> GoBack()
    {
        var closed = routs[^1];
        closed.OnBack();
        routs.RemoveAt(routs.Count - 1);
        CurrentRouts.Remove(closed);
        var revealed = routs[^1];
        OnStartLoadRout.OnNext(revealed.Data);
        if (closed.Data.HidePrevRout && revealed.InitOnReturn)
        {
            revealed.ClearDisp();
            await revealed.Init();
        }
        revealed.Show();
        if (CurrentRouts.IndexOf(revealed) < 0)
            CurrentRouts.Insert(0, revealed);
        closed.SetActive(false);
        return revealed;
    }

    public void ClearRouts()
    {
        for (var i = routs.Count - 1; i >= 0; i--)
            routs[i].SetActive(false);
        routs.Clear();
        CurrentRouts.Clear();
    }

    /// <summary>Lets all screens go; the next opening makes them anew.</summary>
    public void UnloadRouts()
    {
        ClearRouts();
        controller?.UnloadRouts();
    }

    public void SetUserControlState(bool state) => controller?.SetUserControlState(state);

    public void SetRoutsViewState(bool state)
    {
        if (routsViewState == state)
            return;
        routsViewState = state;
        for (var i = routs.Count - 1; i >= 0 && !routs[i].Data.HidePrevRout; i--)
            if (state)
                routs[i].Show();
            else
                routs[i].Hide();
    }

    public void Dispose()
    {
        routs.Clear();
        CurrentRouts.Clear();
        controller?.Node.Destroy();
        controller = null;
    }

    RouterController Controller()
    {
        if (controller is { Gone: false })
            return controller;
        var node = new Node(ControllerName, Scenes.Persistent);
        return controller = node.Add(new RouterController(config.RoutBuffer));
    }
}

/// <summary>Holds the objects of all screens and releases those that stayed closed for long.</summary>
sealed class RouterController(RoutBufferData buffer) : Component
{
    const int BlockerOrder = 10_000;

    readonly Dictionary<string, RoutContainer> containers = [];
    long lastCheckTime;

    public RoutContainer GetOrCreateContainer(RoutData data)
    {
        if (containers.TryGetValue(data.Id, out var known))
            return known;
        var container = Templates.Build<RoutContainer>(data.Asset, Node);
        container.Node.Name = data.Title;
        return containers[data.Id] = container;
    }

    public void UnloadRouts()
    {
        foreach (var container in containers.Values)
            container.Node.Destroy();
        containers.Clear();
    }

    /// <summary>An unseen cover takes all touches while this is off.</summary>
    public void SetUserControlState(bool state)
    {
        var blocker = Node.Child("blocker");
        if (blocker == null)
        {
            blocker = new("blocker", Node, false);
            blocker.Add<Canvas>().Order = BlockerOrder;
            blocker.Add<Image>();
        }
        blocker.Active = !state;
    }

    protected override void Update()
    {
        var now = (long)Loop.Real.Now;
        if (now - lastCheckTime < buffer.CheckTimer)
            return;
        lastCheckTime = now;
        if (containers.Count <= buffer.MaxContainerCount)
            return;
        var old = containers
            .Where(c => c.Value.IsDeactive && now - c.Value.DeactiveTime >= buffer.MaxLifeTime)
            .OrderByDescending(c => c.Value.DeactiveTime)
            .Take(buffer.DisposeCount);
        foreach (var (id, container) in old.ToArray())
        {
            containers.Remove(id);
            container.Node.Destroy();
        }
    }
}
