/*
 * Lists the best players of the world or of the player's own country, with the paging done by the
 * base class. LoadTop fetches a page, OnTopLoadFinished keeps the player's own entry for the
 * marks, and PrepareCell fills a TopUserCellController, which hands clicks on to the handlers of
 * Selected.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Members;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Clans.Tops;

/// <summary>The best players. Its rows are numbered through, whatever places the server names.</summary>
public sealed class PlayerTopListController : TopListController<TopUserCellController, UserTopInfo, UserTopResponse>
{
    /// <summary>
    /// Replaced with every page that counts; null when the answer holds no entry for the player,
    /// and then HasOwnPlace is false.
    /// </summary>
    UserTopInfo? userObject;

    public event Block<IPlayerProfile>? Selected;

    /// <summary>Of the local top.</summary>
    public static string? Country => Core.ProfileCache.LocalPlayer.Country;

    protected override bool HasOwnPlace => userObject is { Place: > 0 };

    /// <summary>
    /// Players have no recommendations, so that type turns into the world top before anything is
    /// loaded.
    /// </summary>
    protected override TopType CurrentTypeCheck(TopType type) => type == TopType.Recommendations ? TopType.World : type;

    protected override Task<AsyncResult<UserTopResponse>> LoadTop(int page) =>
        Core.GetUsersTop(
            page,
            CurrentDateType.GetTimeKey(),
            CurrentTopType == TopType.Local ? ValidateHelper.ValidateCountry(Country) : null
        );

    protected override List<UserTopInfo> OnTopLoadFinished(UserTopResponse response, int page)
    {
        userObject = response.LocalUserInfo;
        // Without an entry the marks get place 0, which HasOwnPlace does not accept as a place.
        foreach (var mark in list.Marks)
            mark.SetUser(Core.ProfileCache.LocalPlayer, userObject?.Place ?? 0);
        return response.PlayersList;
    }

    protected override bool IsOwn(UserTopInfo entry) => entry.PlayerId == Core.Game.PlayerId;

    protected override void PrepareCell(TopUserCellController cell, UserTopInfo entry, int runningNumber) =>
        cell.SetData(runningNumber, entry.Score, entry.Profile.Needed(), Selected);
}

/// <summary>A player in the top. The first three wear medals.</summary>
public sealed class TopUserCellController : Component
{
    readonly PersonBlock person = null!;
    readonly Node playerMark = null!;

    /// <summary>From the first place on.</summary>
    readonly Node[] medal = [];
    readonly Label placeText = null!;
    readonly Label scoreText = null!;

    Block<IPlayerProfile>? onSelected;

    public void SetData(long place, double score, IPlayerProfile player, Block<IPlayerProfile>? onClick)
    {
        // Replaced, not added to, so a cell filled again calls only the newest handler.
        onSelected = onClick;
        person.Show(player);
        playerMark.Active = player.IsLocal;
        (placeText.Text, scoreText.Text) = ($"{place}", MemberTexts.Score(score));
        // Place 2 lights medal[1] and place 4 lights none. Every medal is set each time, so a cell
        // used again loses its old one.
        for (var i = 0; i < medal.Length; i++)
            medal[i].Active = place == i + 1;
    }

    protected override void Created() =>
        Node.Need<Button>().Clicked += () => onSelected.SafeInvoke(person.Profile.Needed());
}
