/*
 * Fills one scrolling list of clans from three sources: the time tops, the recommendations and a
 * search. The base class asks LoadTop for a page, drops answers that a newer request has
 * overtaken, then passes the response to OnTopLoadFinished and its rows to PrepareCell. While
 * `search` is set it takes precedence over the top type in LoadTop, until EndSearch clears it.
 * Recommendations are kept after the first good answer, and clicks on a row travel from its cell
 * to Selected.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Tops;

/// <summary>The best clans, those that suit the player, or those that he has searched for.</summary>
public sealed class ClanTopListController : TopListController<ClanCellController, Clan, TopResponse>
{
    readonly Node noLocalClansFoundedContainer = null!;
    readonly Node notFoundedAlert = null!;
    readonly Node recomendationsTitle = null!;
    readonly Node findResultTitle = null!;

    /// <summary>
    /// Null means that the next Recommend asks the server. A failed answer leaves it null too, so
    /// failures are not kept.
    /// </summary>
    TopResponse? clanRecommendationsResponse;
    ClanSearch? search;
    Clan? userClan;

    public event Block<Clan>? Selected;
    public event Block<List<CountryTopEntry>>? CountriesCame;

    /// <summary>Of the local top.</summary>
    public static string? Country =>
        Core.State.IsUserInClan ? Core.State.Clan?.Country : Core.ProfileCache.LocalPlayer.Country;

    protected override bool HasOwnPlace => IsTop && Core.State.IsUserInClan && userClan?.TimeTopPlace >= 1;

    /// <summary>A search runs under the type of the recommendations.</summary>
    bool IsTop => CurrentTopType != TopType.Recommendations;

    /// <summary>
    /// Does not reload what is on show; the new answer comes with the next Recommend.
    /// </summary>
    public void InvalidateCache() => clanRecommendationsResponse = null;

    public void Search(ClanSearch filter)
    {
        // Set before the reload, because both the titles and LoadTop read it there.
        search = filter;
        ReloadTop();
    }

    /// <summary>For the next time that it is shown.</summary>
    public void EndSearch() => search = null;

    protected override void ReloadTop()
    {
        noLocalClansFoundedContainer.Active = notFoundedAlert.Active = false;
        recomendationsTitle.Active = !IsTop && search == null;
        findResultTitle.Active = search != null;
        // The world top needs the recommendations only for the countries that come with them, so
        // the answer itself is dropped here. A remembered answer does not raise CountriesCame
        // again.
        if (CurrentTopType == TopType.World)
            Recommend().Forget();
        base.ReloadTop();
    }

    protected override async Task<AsyncResult<TopResponse>> LoadTop(int page)
    {
        if (search is { } filter)
        {
            var found = await Core.SearchClan(filter, page);
            // An empty first page for a country that was only proposed is asked again for all
            // countries. The widened filter replaces `search`, so page 2 uses it as well, and with
            // IsCountryProposed false the second call cannot repeat this. The comparison with
            // `search` keeps a late answer from overwriting a search that was changed or ended
            // meanwhile.
            if (filter.IsCountryProposed && page == 1 && found.Result is [] && search == filter)
            {
                search = filter with { Country = null, IsCountryProposed = false };
                return await LoadTop(page);
            }
            // An empty list still counts as success; only a missing result becomes a failure.
            return found.Result is { } clans ? new(new TopResponse(clans, null)) : Failure(found.Outcome);
        }
        if (!IsTop)
            return await Recommend();
        var country = CurrentTopType == TopType.Local ? ValidateHelper.ValidateCountry(Country) : null;
        var top = await Core.GetTimeTop(page, CurrentDateType.GetTimeKey(), country);
        return top.Result is { } response ? new(response) : Failure(top.Outcome);

        static AsyncResult<TopResponse> Failure(AsyncResult failure) =>
            AsyncResult<TopResponse>.Failure(failure.ErrorCodeOrDefault, failure.ErrorMessage);
    }

    protected override List<Clan> OnTopLoadFinished(TopResponse response, int page)
    {
        var isEmpty = page == 1 && response.Items.Count == 0;
        noLocalClansFoundedContainer.Active = isEmpty && CurrentTopType == TopType.Local;
        // Taken from page 1 only, so later pages keep the clan for the marks and HasOwnPlace.
        if (page == 1)
            userClan = response.UserClan;
        if (userClan != null)
            foreach (var mark in list.Marks)
                mark.SetClan(userClan, userClan.TimeTopPlace);
        // LoadTop ignores the page number for recommendations, so another page would repeat the
        // same clans.
        if (!IsTop && search == null)
            AllLoaded = true;
        else if (search != null && isEmpty)
            RecommendInstead();
        return response.Items;
    }

    protected override bool IsOwn(Clan clan) => Core.State.IsUserClan(clan);

    protected override void PrepareCell(ClanCellController cell, Clan clan, int runningNumber)
    {
        var canJoin = !Core.State.IsUserInClan && clan.IsPublic && clan.IsOpenTo(Core.ProfileCache.LocalPlayer.Score);
        // Each source has its own number: the place in the time top, the world place for a search
        // result, and for recommendations simply the row, from 1.
        var place =
            IsTop ? clan.TimeTopPlace
            : search != null ? clan.WorldPlace
            : runningNumber;
        // This copies the handlers present now; one added to Selected later reaches only rows
        // prepared after it.
        cell.OnClanCellClicked = Selected;
        cell.ViewController.SetData(clan, place, IsTop ? clan.TimeTopScore : clan.Score);
        cell.ViewController.ClanBlockMarkController?.SetData(IsOwn(clan), canJoin, canShowUserMark: true);
    }

    /// <summary>Asks once. The best countries of the world come with this answer, and no other.</summary>
    async Task<AsyncResult<TopResponse>> Recommend()
    {
        if (clanRecommendationsResponse is { } known)
            return new(known);
        var answer = await Core.GetRecommendedClans();
        clanRecommendationsResponse = answer.Result;
        // The list may have been destroyed during the wait, and then nobody is told.
        if (!Gone && answer.Result is WorldTopResponse world)
            CountriesCame.SafeInvoke(world.Countries);
        return answer;
    }

    void RecommendInstead()
    {
        // The search must end first, or the reload would run it again. The alert comes last
        // because ReloadTop switches it off. The reload also raises the request number, so the
        // base class does not append the empty page.
        EndSearch();
        ReloadTop();
        notFoundedAlert.Active = true;
    }
}

/// <summary>Makes a clan's row lead somewhere.</summary>
public sealed class ClanCellController : Component
{
    public Block<Clan>? OnClanCellClicked { get; set; }
    public ClanBlockViewController ViewController => Node.Need<ClanBlockViewController>();

    /// <summary>
    /// Subscribed once and read at the click, so a cell prepared again for another clan leads to
    /// that one.
    /// </summary>
    protected override void Created() =>
        Node.Need<Button>().Clicked += () => OnClanCellClicked.SafeInvoke(ViewController.Clan.Needed());
}
