using Vendral.Clans.Chat;
using Vendral.Clans.Chat.Global;

namespace Vendral.Clans.Core;

public sealed partial class ClansConfiguration
{
    public ChatRoleParams ChatRoleConfiguration { get; init; } = new();
    public FeedFiltersConfiguration FeedFilterConfiguration { get; init; } = new();
    public PushConfig PushConfiguration { get; init; } = new();
    public FeedCustomActionController FeedCustomActionController { get; init; } = new();
}

public sealed partial class ClanParams
{
    public GlobalChatConfig GlobalChat { get; init; } = new();
}
