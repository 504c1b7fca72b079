using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.Clans.Badges;

/// <summary>The badges of the player's clan, as its server tells them. Each new level is announced once.</summary>
public sealed class ClanBadgesStorage(ClanCore core) : BadgesStorage(core)
{
    /// <summary>What was announced, or was there when he joined.</summary>
    readonly Dictionary<string, int> showedLevels = [];

    /// <summary>Whose levels these are.</summary>
    string clanId = "";

    public override string SaveKey => "clnbdgs";

    public override IEnumerable<IBadge> BadgeList => Core.ClanWhere(ClanRole.Member)?.Badges ?? [];

    public override void OnGameConnected()
    {
        AddConfig(Core.Game.ClanBadgesConfig?.BadgeConfigurations ?? []);
        AddConfig(CoreBadgesConfig.Read("clans").BadgeConfigurations);
        Core.OnMainInfo += _ => TryShowBadgeLevelAlert();
        Core.OnClansShowStateChanged += _ => TryShowBadgeLevelAlert();
    }

    public override JsonNode ToJson()
    {
        var json = new JsonObject { ["clan_id"] = clanId };
        if (showedLevels.Count > 0)
            json["badges_list"] = BadgeLevels.ToJson(showedLevels);
        return json;
    }

    public override void FromJson(JsonNode data)
    {
        clanId = data.Text("clan_id");
        BadgeLevels.Read(data.Get("badges_list"), showedLevels);
    }

    /// <summary>Only while the clans are in sight. The badges that a clan has when the player joins are no news.</summary>
    void TryShowBadgeLevelAlert()
    {
        if (!Core.State.Initialized || !Core.IsClansShowed)
            return;
        var clan = Core.ClanWhere(ClanRole.Member);
        var isSameClan = clan?.Id == clanId;
        if (!isSameClan)
        {
            clanId = clan?.Id ?? "";
            showedLevels.Clear();
        }
        foreach (var badge in BadgeList.Where(badge => showedLevels.GetValueOrDefault(badge.Id) != badge.Level))
        {
            showedLevels[badge.Id] = badge.Level;
            if (isSameClan && FindGameBadgeById(badge.Id) != null)
                VNGC.Features.Alerts().AddAlert(new BadgeAlert(this, badge.Id, badge.Level, newAward: true));
        }
        UpdateBadges();
    }

    sealed class Factory : IClanModuleFactory
    {
        public ClanModuleKind Kind => ClanModuleKind.ClanBadges;

        public ClanModule Create(ClanCore core) => new ClanBadgesStorage(core);
    }
}
