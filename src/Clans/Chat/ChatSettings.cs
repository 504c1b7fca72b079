using Vendral.Clans.Chat;
using Vendral.Clans.Chat.Global;

namespace Vendral.Clans.Core;

public sealed partial class ClansConfiguration
{
    public ChatRoleParams ChatRoleConfiguration { get; init; } = new();
    public FeedFiltersConfiguration FeedFilterConfiguration { get; init; } = new();
    public GlobalChatConfiguration GlobalChatConfiguration { get; init; } = new();
    public PushConfig PushConfiguration { get; init; } = new();
    public FeedCustomActionController FeedCustomActionController { get; init; } = new();
}

public sealed class GlobalChatConfiguration
{
    /// <summary>Behind the messages, on a wide screen.</summary>
    public AddressableSprite? LandscapeBackground { get; init; }
}

public sealed partial class ClanParams
{
    public GlobalChatConfig GlobalChat { get; init; } = new();

    /// <summary>Seconds after which a chat that stands open looks for news; 0 for never.</summary>
    public float ChatLookDelay { get; init; }
}
