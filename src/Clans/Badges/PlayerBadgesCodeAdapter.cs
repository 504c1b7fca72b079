using System.Text.Json.Nodes;
using Vendral.GameCore.Features.Codes;

namespace Vendral.Clans.Badges;

/// <summary>Promo codes may set the progress of badges.</summary>
public sealed class PlayerBadgesCodeAdapter(PlayerBadgesStorage storage) : ICodesAdapter
{
    const string BadgeListKey = "badge_list";

    /// <summary>Codes from before the last start come while the game still connects.</summary>
    readonly List<JsonNode> early = [];
    bool isReady;

    public bool RequiresRestart(BonusCode code) => false;

    public BonusData ApplyCode(BonusCode code)
    {
        if (code.Data.Get("core").Get("replace").Get(BadgeListKey) is not JsonArray list)
            return default;
        var badges = list.OfType<JsonObject>().ToList();
        early.AddRange(badges);
        if (isReady)
            ApplyEarly();
        return badges.Aggregate(
            default(BonusData),
            (sum, badge) => sum + new BonusData(0, BadgeListKey, badge.ToJsonString(), hasOtherStuff: true)
        );
    }

    public void OnBadgesInitialized()
    {
        isReady = true;
        ApplyEarly();
    }

    void ApplyEarly()
    {
        foreach (var badge in early)
            storage.UpdateBadgeProgress(badge.Text("id"), badge.Double("progress"), badge.Bool("is_delta_progress"));
        early.Clear();
    }
}
