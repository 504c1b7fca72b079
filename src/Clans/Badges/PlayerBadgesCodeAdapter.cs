using System.Text.Json.Nodes;
using Vendral.GameCore.Features.Codes;

namespace Vendral.Clans.Badges;

/// <summary>Promo codes may set the progress of badges. Each badge tells of itself, so no code's alert has to.</summary>
public sealed class PlayerBadgesCodeAdapter(PlayerBadgesStorage storage) : ICodesAdapter
{
    /// <summary>Codes from before the last start come while the game still connects.</summary>
    readonly List<JsonNode> early = [];
    bool isReady;

    public bool RequiresRestart(BonusCode code) => false;

    public BonusData ApplyCode(BonusCode code)
    {
        if (code.Data.Get("core").Get("replace").Get("badge_list") is not JsonArray badges)
            return default;
        early.AddRange(badges.OfType<JsonObject>());
        if (isReady)
            ApplyEarly();
        return default;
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
