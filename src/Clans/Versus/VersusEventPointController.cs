using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Versus;

/// <summary>The picture of the map, with its points.</summary>
public sealed class VersusEventMapController : Component
{
    readonly VersusEventPointController[] mapPoints = [];

    public IReadOnlyList<VersusEventPointController> MapPoints => mapPoints;
}

/// <summary>What stands on a point of the map.</summary>
public class VersusEventPointViewController : Component
{
    readonly Image? view;

    /// <summary>The pictures of the points, but for their numbers.</summary>
    readonly string pictures = "";

    public virtual void Initialize(IVersusEventMapPoint mapPoint) =>
        view?.Sprite = Sprite.Parse($"{pictures}{mapPoint.Id}");
}

/// <summary>A point of the map: how hard it is, who holds it, and how much of it each clan has.</summary>
public sealed class VersusEventPointController : Component
{
    const float ShowDelay = .4f;
    const int MostStars = 50;

    /// <summary>What flies from a point to the clan's counter.</summary>
    public const string StarKind = "VersusEventStar";

    readonly int id;

    readonly Node viewTemplateRoot = null!;
    readonly Fade additionalContainer = null!;
    readonly Image ribbonImage = null!;
    readonly Image ribbonDecorImage = null!;
    readonly Label pointText = null!;
    readonly Node[] difficultyStars = [];
    readonly Node[] clanShares = [];

    /// <summary>Lies over the share of the player's clan.</summary>
    readonly Node selectedClanShare = null!;
    readonly Node clanFlag = null!;
    readonly Image background = null!;
    readonly EmblemView clanImage = null!;
    readonly Emitter winParticle = null!;
    readonly Emitter defeatParticle = null!;
    VersusEvent versus = null!;
    bool? isResting;

    public event Block<IVersusEventMapPoint>? OnItemClick;

    /// <summary>From 1.</summary>
    public int Id => id;

    /// <summary>Null where the game does not know this point.</summary>
    public IVersusEventMapPoint? MapPoint { get; private set; }

    int Difficulty => versus.Data?.PointsScore.ElementAtOrDefault(id - 1) ?? 0;

    public void Inject(VersusEvent versusEvent)
    {
        versus = versusEvent;
        MapPoint = versus.GameModule.GetPointById(id);
        Node.Name = $"point_{id}";
        pointText.Text = $"{id}";
        if (MapPoint != null)
            VersusEventViewConfig
                .Current.PointObjectsConfig.Build<VersusEventPointViewController>(MapPoint.Type, viewTemplateRoot)
                .Initialize(MapPoint);
        else
            DebugUtils.Warning(nameof(VersusEventPointController), $"The game knows no point {id}.");
    }

    public void UpdateData(VersusEventData data)
    {
        for (var i = 0; i < difficultyStars.Length; i++)
            difficultyStars[i].Active = i < Difficulty;
        ShowShares(data);
        var holder = data.GetHolder(id - 1);
        clanFlag.Active = holder != null;
        clanImage.Show(holder?.Icon);
        background.Colour = ColourOf(data, holder);
        UpdateTimer();
    }

    /// <summary>Its ribbon is grey while it is left alone.</summary>
    public void UpdateTimer()
    {
        var rests = versus.GetRestOf(id) > 0;
        if (isResting == rests)
            return;
        isResting = rests;
        var config = VersusEventViewConfig.Current;
        var ribbon = rests ? config.DefaultRibbon : config.RibbonOf(Difficulty);
        (ribbonImage.Colour, ribbonDecorImage.Colour) = (ribbon.MainColor, ribbon.DecorColor);
    }

    /// <summary>The last fight was fought here, and its result not yet shown.</summary>
    public bool HasResult => versus.State.VersusEventInfo.LastAttackedPointStatus.Id == id;

    public async Task ShowResult()
    {
        if (!HasResult)
            return;
        var info = versus.State.VersusEventInfo;
        var isWin = info.LastAttackedPointStatus.Win;
        info.LastAttackedPointStatus = default;
        await Seconds(ShowDelay, Loop.Real);
        (isWin ? winParticle : defeatParticle).Play();
        if (isWin && info.NeedToShowStars)
            DropStars(Difficulty);
        info.NeedToShowStars = false;
    }

    public void DropStars(int count) =>
        VNGC
            .Features.DropItemSystem()
            ?.DropItem(
                new CoreDropItemData(StarKind, Sprite.Parse("art/icons#star"), viewTemplateRoot.WorldRect.Centre, 1, 2),
                maxItemsAmount: MostStars,
                overrideItemsCount: count
            );

    public void SetAdditionalContainerActive(bool isActive) => additionalContainer.FadeTo(isActive ? 1 : 0);

    protected override void Created() =>
        Node.Need<Button>().Clicked += () =>
        {
            if (MapPoint != null)
                OnItemClick.SafeInvoke(MapPoint);
        };

    /// <summary>The strongest clan's comes first.</summary>
    void ShowShares(VersusEventData data)
    {
        var clans = data.ClanList.OrderByDescending(clan => data.GetStars(clan.Id, id - 1)).ToList();
        var all = clans.Sum(clan => (float)data.GetStars(clan.Id, id - 1));
        var from = 0f;
        selectedClanShare.Active = false;
        for (var i = 0; i < clanShares.Length; i++)
        {
            var stars = i < clans.Count ? data.GetStars(clans[i].Id, id - 1) : 0;
            clanShares[i].Active = stars > 0;
            if (stars == 0)
                continue;
            Place(clanShares[i], from, from + stars / all);
            clanShares[i].Need<FlatColour>().Colour = ColourOf(data, clans[i]);
            if (ClanCore.Current.State.IsUserClan(clans[i]))
            {
                selectedClanShare.Active = true;
                Place(selectedClanShare, from, from + stars / all);
            }
            from += stars / all;
        }
    }

    static void Place(Node share, float from, float to) =>
        (share.AnchorLow, share.AnchorHigh) = (share.AnchorLow with { X = from }, share.AnchorHigh with { X = to });

    static Colour ColourOf(VersusEventData data, Clan? clan) =>
        VersusEventViewConfig.Current.ColourOf(data.ClanColorIds.GetValueOrDefault(clan?.Id ?? ""));
}
