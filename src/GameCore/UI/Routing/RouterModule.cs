/*
 * Opens, stacks and closes screens. GoToAsync looks up the data, takes a container from the
 * controller and pushes it only once it is prepared; GoBack pops the top one and, where needed,
 * prepares the one below again. The list routs runs from bottom to top, while CurrentRouts runs
 * from top to bottom and leaves out what a page covers, so a change to one needs its counterpart
 * in the other. The controller keeps one container for each screen id, open or closed, and
 * releases old closed ones from its Update.
 */
using R3;
using Vendral.GameCore.Features.Chronometer;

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

    public bool IsOpen(RoutKey key) => routs.Exists(r => r.Is(key));

    public async Task<RoutContainer?> GoToAsync(RoutKey routKey, bool isFirstRout)
    {
        var host = Controller();
        if (config.GetRout(routKey) is not { } data)
            return null;
        // Comes after the lookup, so an unknown key leaves the stack as it was.
        if (isFirstRout)
            ClearRouts();
        OnStartLoadRout.OnNext(data);
        var container = host.GetOrCreateContainer(data);
        // A fixed SortOrder wins alone; otherwise the depth is added to the start of the kind: 100
        // with 3 open screens gives 103.
        container.SetSortOrder(data.SortOrder ?? config.GetRoutSortOrder(data) + routs.Count);
        container.ClearDisp();
        container.SetRoutData(data);
        // Until this ends the screen is not in routs, so a failure adds nothing to the stack. What
        // is on top may change meanwhile, so CurrentRout is read only afterwards.
        await host.Prepare(container);
        if (data.HidePrevRout && CurrentRout is { } below)
        {
            below.Hide();
            CurrentRouts.Remove(below);
        }
        routs.Add(container);
        CurrentRouts.Insert(0, container);
        return container;
    }

    /// <summary>
    /// Closes the top screen, shows the one below, and answers which is on top then: another one may have opened meanwhile.
    /// Where the one below fails, the top one stays. Null when all were closed while it prepared.
    /// </summary>
    public async Task<RoutContainer?> GoBack()
    {
        // Needs at least two open screens, since the last entry is read again after the removal.
        var closed = routs[^1];
        closed.OnBack();
        routs.RemoveAt(routs.Count - 1);
        CurrentRouts.Remove(closed);
        var revealed = routs[^1];
        OnStartLoadRout.OnNext(revealed.Data);
        if (closed.Data.HidePrevRout && revealed.InitOnReturn)
        {
            try
            {
                revealed.ClearDisp();
                await revealed.Init();
            }
            catch when (routs.Contains(revealed))
            {
                // Reached only while the revealed screen is still in the stack; otherwise the
                // exception passes on and nothing is put back.
                revealed.Hide();
                // below what has opened meanwhile
                var place = routs.IndexOf(revealed) + 1;
                // The index is mirrored, and counted before routs grows. With A failing, B closed
                // and C opened meanwhile, routs is A, C and place is 1; B goes to 2 - 1 = 1 here,
                // behind C, and routs becomes A, B, C.
                CurrentRouts.Insert(routs.Count - place, closed);
                routs.Insert(place, closed);
                throw;
            }
        }
        var above = routs[(routs.IndexOf(revealed) + 1)..];
        if (routs.Contains(revealed) && !above.Exists(screen => screen.Data.HidePrevRout))
        {
            revealed.Show();
            // Under an alert it was never taken out, so it must not be added twice.
            if (CurrentRouts.IndexOf(revealed) < 0)
                CurrentRouts.Insert(above.Count, revealed);
        }
        // An UnloadRouts during the wait may have destroyed it. Hiding it last keeps it in sight
        // while the one below prepares.
        if (!closed.Gone)
            closed.SetActive(false);
        return CurrentRout;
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
        // The stack must let go of the containers before the controller destroys them.
        ClearRouts();
        controller?.UnloadRouts();
    }

    /// <summary>
    /// True also while there is no controller yet.
    /// </summary>
    public bool HasUserControl => controller is not { HasUserControl: false };

    public void SetUserControlState(bool state) => controller?.SetUserControlState(state);

    public void SetRoutsViewState(bool state)
    {
        if (routsViewState == state)
            return;
        routsViewState = state;
        // Goes down from the top and stops at the first page, which stays as it is: of a page
        // under two alerts only the alerts change.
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
sealed class RouterController(RoutBufferData routBuffer) : Component
{
    /// <summary>Over all screens, and below the framework's popups: a question must stay in reach.</summary>
    const int BlockerOrder = 999;

    readonly Dictionary<string, RoutContainer> routsDict = [];
    Node? lockUserControlArea;
    /// <summary>
    /// Spared by Sweep, because a kept screen that is opened again may still count as long closed
    /// while its Init runs.
    /// </summary>
    RoutContainer? opening;
    long lastCheckTime;

    public bool HasUserControl => lockUserControlArea is not { Active: true };

    /// <summary>
    /// A known id gives back the same container with its earlier state, so the caller clears it and
    /// sets its data again.
    /// </summary>
    public RoutContainer GetOrCreateContainer(RoutData data)
    {
        if (routsDict.TryGetValue(data.Id, out var known))
            return known;
        var container = new ScreenRow(data.Title, data.Asset, typeof(RoutContainer)).Build<RoutContainer>(Node);
        container.Node.Name = data.Title;
        return routsDict[data.Id] = container;
    }

    /// <summary>Brings a screen into sight. It is not released meanwhile, and one that fails is put away again.</summary>
    public async Task Prepare(RoutContainer container)
    {
        opening = container;
        try
        {
            await container.Init();
            container.SetActive(true);
            await container.PostInit();
        }
        catch when (!container.IsDeactive)
        {
            container.SetActive(false);
            throw;
        }
        finally
        {
            opening = null;
        }
    }

    public void UnloadRouts()
    {
        foreach (var container in routsDict.Values)
            container.Node.Destroy();
        routsDict.Clear();
    }

    /// <summary>An unseen cover takes all touches while this is off.</summary>
    public void SetUserControlState(bool state)
    {
        if (lockUserControlArea == null)
        {
            lockUserControlArea = new("blocker", Node, false);
            lockUserControlArea.Add<Canvas>().Order = BlockerOrder;
            lockUserControlArea.Add<Image>();
        }
        lockUserControlArea.Active = !state;
    }

    protected override void Update()
    {
        var now = TimeModule.TotalTime;
        if (now - lastCheckTime < routBuffer.CheckTimer)
            return;
        lastCheckTime = now;
        // Open screens count too: with a limit of 6, the seventh container allows a sweep.
        if (routsDict.Count > routBuffer.MaxContainerCount)
            Sweep(now);
    }

    void Sweep(long now)
    {
        // At 300 seconds with a life of 120, a screen closed at 180 is old enough and one closed
        // at 181 is not. One sweep takes at most DisposeCount.
        var old = routsDict
            .Where(c => c.Value != opening && c.Value.IsDeactive)
            .Where(c => now - c.Value.DeactiveTime >= routBuffer.MaxLifeTime)
            .OrderByDescending(c => c.Value.DeactiveTime)
            .Take(routBuffer.DisposeCount);
        // The query is lazy, so it is finished before the dictionary changes.
        foreach (var (id, container) in old.ToArray())
        {
            routsDict.Remove(id);
            container.Node.Destroy();
        }
    }
}
