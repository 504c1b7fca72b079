using Vendral.Clans.Wire;

namespace Vendral.Clans.Chat;

public sealed class FeedFiltersConfiguration
{
    public FilterData[] FiltersData { get; init; } = [];
}

/// <summary>Lets the player hide one type of the clan chat's items.</summary>
public sealed class FilterData
{
    public ClanChatFeedItemType FeedItemType { get; init; }
    public BaseTimelineFilterHandler FilterChecker { get; init; } = new BasicFilterHandler();

    /// <summary>One for each status. Of two, only the second is seen, as a box to tick.</summary>
    public LocalizeKey[] Options { get; init; } = [];

    /// <summary>Applied here, not by the server.</summary>
    public bool IsLocal { get; init; }

    /// <summary>Among the player's preferences.</summary>
    public string SavingKey { get; init; } = "";

    public int Status
    {
        get => Prefs.Get(SavingKey, FilterChecker.DefaultStatus);
        set
        {
            Prefs.Set(SavingKey, value);
            Prefs.Save();
        }
    }

    public bool NeedsToBeFiltered => FilterChecker.NeedsToBeFiltered(Status);

    /// <summary>True for one that is to be left out.</summary>
    public bool CheckFeedItem(FeedItem<ClanChatFeedItemType> item, string playerId) =>
        item.FeedType == FeedItemType && FilterChecker.Hides(Status, isOwn: item.PlayerId == playerId);
}

/// <summary>What the statuses of a filter mean.</summary>
[Kind]
public abstract class BaseTimelineFilterHandler
{
    public abstract int DefaultStatus { get; }

    public abstract bool Hides(int status, bool isOwn);

    public bool NeedsToBeFiltered(int status) => Hides(status, isOwn: false);
}

public enum BasicFilterEnum
{
    Hide,
    Show,
}

public sealed class BasicFilterHandler : BaseTimelineFilterHandler
{
    public BasicFilterEnum DefaultFilterStatus { get; init; } = BasicFilterEnum.Show;

    public override int DefaultStatus => (int)DefaultFilterStatus;

    public override bool Hides(int status, bool isOwn) => (BasicFilterEnum)status == BasicFilterEnum.Hide;
}

public enum ExtendedFilterEnum
{
    Hide,
    ShowMyMessages,
    ShowAll,
}

public sealed class ExtendedFilterHandler : BaseTimelineFilterHandler
{
    public ExtendedFilterEnum DefaultFilterStatus { get; init; } = ExtendedFilterEnum.ShowAll;

    public override int DefaultStatus => (int)DefaultFilterStatus;

    public override bool Hides(int status, bool isOwn) =>
        (ExtendedFilterEnum)status switch
        {
            ExtendedFilterEnum.Hide => true,
            ExtendedFilterEnum.ShowMyMessages => !isOwn,
            _ => false,
        };
}
