using Vendral.Clans.Kit;
using Vendral.Clans.Members;
using Vendral.GameCore;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Tops;

/// <summary>The best clans and players, and the place where a player without a clan finds one.</summary>
public sealed class ClanTopFragment : ClanFragment
{
    readonly TopTargetSwitchController topTargetSwitch = null!;
    readonly TopSwitchController topSwitch = null!;
    readonly ClanTopFilterSelectorController dateSelector = null!;
    readonly Node navigationContainer = null!;
    readonly SearchingController searching = null!;
    readonly Node searchBar = null!;
    readonly ClanTopListController clanTopList = null!;
    readonly PlayerTopListController playerTopList = null!;
    readonly Node footer = null!;
    readonly BestCountries countryTopContainer = null!;
    readonly Button createClanButton = null!;

    /// <summary>Chosen last. It waits while the players are shown, who have no recommendations.</summary>
    TopType topType = TopType.World;
    TopTargetType startTarget = TopTargetType.Clans;

    public override ClanFragmentKind Kind => ClanFragmentKind.ClanTop;

    bool IsClanTop => topTargetSwitch.Value == TopTargetType.Clans;

    public void Inject(TopType startTopType, TopTargetType topTargetType) =>
        (topType, startTarget) = (startTopType, topTargetType);

    /// <summary>An open search is a step of its own.</summary>
    public override bool BackRequest()
    {
        var wasSearching = searching.IsSearchEnabled;
        searching.CloseSearch();
        return wasSearching;
    }

    protected override bool ProcessBackPress() => BackRequest() || base.ProcessBackPress();

    protected override void Started()
    {
        base.Started();
        topTargetSwitch.Reset(startTarget);
        topSwitch.Changed += type =>
        {
            topType = type;
            ShowList();
        };
        dateSelector.Changed += _ => ShowList();
        topTargetSwitch.Changed += OnTargetChanged;
        searching.OnSearchingStarted += OnSearchingStarted;
        searching.OnSearchingFinished += ShowList;
        searching.OnSearchParamsChanged += clanTopList.Search;
        clanTopList.Selected += clan => FragmentsSystem.ShowClanInfo(clan);
        clanTopList.CountriesCame += countries =>
        {
            countryTopContainer.UpdateCountriesTop(countries);
            UpdateHeader();
        };
        clanTopList.Failed += repeat => ShowError(repeat, isPageUsable: searching.IsSearchEnabled);
        playerTopList.Selected += player => FragmentsSystem.ShowPlayerInfo(player.Id);
        playerTopList.Failed += repeat => ShowError(repeat);
        createClanButton.Clicked += () => FragmentsSystem.ShowClanEdit(CloseRequest);
        var state = Core.State;
        state.OnOtherClan += OnOtherClan;
        Token.Register(() => state.OnOtherClan -= OnOtherClan);
        ShowList();
    }

    /// <summary>While neither list has its answer, the player stays at the one that he waits for.</summary>
    void OnTargetChanged(TopTargetType target)
    {
        if (clanTopList.IsBusy && playerTopList.IsBusy)
            topTargetSwitch.Reset(target == TopTargetType.Clans ? TopTargetType.Players : TopTargetType.Clans);
        else
            CloseSearchAndReload();
    }

    void OnSearchingStarted()
    {
        topType = TopType.Recommendations;
        ShowList();
    }

    void OnOtherClan()
    {
        clanTopList.InvalidateCache();
        CloseSearchAndReload();
    }

    void CloseSearchAndReload()
    {
        if (!BackRequest())
            ShowList();
    }

    void ShowList()
    {
        clanTopList.EndSearch();
        if (IsClanTop)
        {
            playerTopList.Hide();
            clanTopList.Show(topType, dateSelector.DateType);
        }
        else
        {
            clanTopList.Hide();
            playerTopList.Show(topType, dateSelector.DateType);
        }
        topSwitch.Reset(IsClanTop ? topType : playerTopList.CurrentTopType);
        UpdateHeader();
    }

    void UpdateHeader()
    {
        var (isInClan, isSearching) = (Core.State.IsUserInClan, searching.IsSearchEnabled);
        if (VNGC.AppSettings.Screen.TargetOrientation.IsLandscape())
            Node.Below<TopBar>().First().Title.Localize(isInClan ? "CLANS_TOPS" : "CLANS_CLANS");
        topSwitch.Offer(topTargetSwitch.Value);
        searchBar.Active = IsClanTop;
        navigationContainer.Active = !isSearching;
        dateSelector.Node.Active = topSwitch.Value != TopType.Recommendations;
        countryTopContainer.Node.Active =
            IsClanTop && topSwitch.Value == TopType.World && countryTopContainer.HasCountryTop;
        createClanButton.Node.Active = !isInClan && !isSearching;
        footer.Active = countryTopContainer.Node.Active || createClanButton.Node.Active;
    }
}
