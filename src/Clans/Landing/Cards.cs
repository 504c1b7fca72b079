/*
 * Gives the landing's shortcut cards their own counts, conditions and click actions, by overriding
 * what Shortcut asks for.
 */
namespace Vendral.Clans.Landing;

/// <summary>One of the <see cref="CardsListController"/>.</summary>
public abstract class BaseCard : Shortcut;

public sealed class ClansCard : BaseCard
{
    /// <summary>
    /// Counts 1 while the state holds no clan, and 0 as soon as it holds one.
    /// </summary>
    protected override int Count => Core.State.Clan == null ? 1 : 0;

    protected override void OnClick() => FragmentsSystem.ShowLocalClans();
}

public sealed class SupportCard : BaseCard
{
    protected override void OnClick() => FragmentsSystem.Show<SupportFragment>();
}

public sealed class AppStoreCard : BaseCard
{
    protected override bool IsOffered => Core.Configuration.AppStoreEnabled && GamesFragment.HasDeveloperPage;

    protected override void OnClick() => GamesFragment.OpenDeveloperPage();
}
