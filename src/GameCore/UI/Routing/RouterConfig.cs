using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Routing;

/// <summary>The screens, scenes and loading screens that keys name.</summary>
[Kind]
public sealed class RouterConfig : BaseConfig
{
    readonly List<SceneData> scenes = [];
    readonly List<RoutSortOrderData> routSortOrders = [];
    readonly RoutBufferData routBuffer = new();
    readonly LoadingScreenKey startAppLoadingKey = LoadingScreenKeys.start;
    readonly List<LoadingScreenData> loadingScreens = [];

    public RoutBufferData RoutBuffer => routBuffer;
    public LoadingScreenKey StartAppLoadingKey => startAppLoadingKey;
    public IEnumerable<RoutData> Routs => ScreenTables.Current.Rows<PageRow>().Select(row => row.Data);

    public SceneData? GetScene(SceneKey? key) =>
        Find(scenes, scene => scene.Id, key, "Сцены с указанным ключом не существует: {0}");

    public RoutData? GetRout(RoutKey? key) =>
        Find(Routs, rout => rout.Id, key, "Роута с указанным ключом не существует: {0}");

    public LoadingScreenData? GetLoadingScreen(LoadingScreenKey? key) =>
        key is null
            ? null
            : Find(loadingScreens, screen => screen.Id, key, "Экрана загрузки с указанным ключом не существует: {0}");

    /// <summary>Where screens of this kind begin in the drawing order.</summary>
    public int GetRoutSortOrder(RoutData data) =>
        routSortOrders.Find(o => o.RoutDataTypeName == data.GetType().Name)?.DefaultSortOrder ?? 0;

    static T? Find<T>(IEnumerable<T> entries, Func<T, string> id, BaseKey? key, string missing)
        where T : class
    {
        var found = entries.FirstOrDefault(e => key is not null && id(e) == (string?)key);
        if (found == null)
            Logger.Error(nameof(RouterConfig), string.Format(missing, key));
        return found;
    }
}

/// <summary>A screen, as the router knows it.</summary>
/// <param name="asset">Its template.</param>
public abstract class RoutData(RoutKey key, string title, string asset)
{
    public string Id { get; } = key!;
    public string Title => title;
    public string Asset { get; } = asset;

    /// <summary>A page hides the screen below it, an alert does not.</summary>
    public bool HidePrevRout { get; init; }

    /// <summary>The fixed place in the drawing order, if there is one.</summary>
    public int? SortOrder { get; init; }
}

public sealed class BaseRoutData(RoutKey key, string title, string asset) : RoutData(key, title, asset);

public sealed class AlertRoutData(RoutKey key, string title, string asset) : RoutData(key, title, asset);

public sealed class RoutSortOrderData
{
    readonly string routDataTypeName = "";
    readonly int defaultSortOrder;

    public string RoutDataTypeName => routDataTypeName;
    public int DefaultSortOrder => defaultSortOrder;
}

/// <summary>How many closed screens are kept, and how long, in seconds.</summary>
public sealed class RoutBufferData
{
    readonly long checkTimer = 20;
    readonly long maxLifeTime = 120;
    readonly int releaseCount = 2;
    readonly int maxContainerCount = 6;

    public long CheckTimer => checkTimer;
    public long MaxLifeTime => maxLifeTime;
    public int DisposeCount => releaseCount;
    public int MaxContainerCount => maxContainerCount;
}

public sealed class SceneData : ScriptableEntity
{
    readonly string sceneAsset = "";
    readonly bool isMain;
    readonly RoutKey startRoutKey = "";

    public string Asset => sceneAsset;
    public bool IsMain => isMain;

    /// <summary>Opened once the scene is there.</summary>
    public RoutKey StartRoutKey => startRoutKey;
}

public sealed class LoadingScreenData : ScriptableEntity
{
    readonly string asset = "";

    public string Asset => asset;
}
