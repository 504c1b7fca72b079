using System.Text.Json.Nodes;
using Vendral.Clans.Core;

namespace Vendral.Clans.Badges;

/// <summary>The badges of the player's clan, as its server tells them.</summary>
public sealed class ClanBadgesStorage(ClanCore core) : BadgesStorage(core)
{
    public override string SaveKey => "clnbdgs";

    public override IEnumerable<IBadge> BadgeList => Core.State.IsUserInClan ? Core.State.Clan.Needed().Badges : [];

    public override void OnGameConnected()
    {
        AddConfig(Core.Game.ClanBadgesConfig?.BadgeConfigurations ?? []);
        AddConfig(CoreBadgesConfig.Read("clans").BadgeConfigurations);
    }

    public override JsonNode ToJson() => new JsonObject();

    public override void FromJson(JsonNode data) { }

    sealed class Factory : IClanModuleFactory
    {
        public ClanModuleKind Kind => ClanModuleKind.ClanBadges;

        public ClanModule Create(ClanCore core) => new ClanBadgesStorage(core);
    }
}
