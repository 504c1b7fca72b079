using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Referrals;

/// <summary>The friends who came by a player's link, and when it was followed by somebody who has not come yet.</summary>
public sealed record RewardInformation(IReadOnlyList<RewardedItem> RewardedItems, IReadOnlyList<long> ClickTimestamps)
{
    public int NotTakenCount => RewardedItems.Count(item => !item.RewardTaken);

    /// <summary>Null for a response that has neither list.</summary>
    public static RewardInformation? Read(JsonNode response)
    {
        var (rewarded, clicked) = (response.Get("rewarded_list"), response.Get("clicked_list") as JsonArray);
        return rewarded is JsonArray || clicked != null
            ? new(RewardedItem.ReadAll(rewarded), [.. (clicked ?? []).Select(click => click.Long("click_timestamp"))])
            : null;
    }

    /// <summary>Takes over what the answer says of its friends.</summary>
    public void Validate(RewardTakeAnswer answer)
    {
        if (answer.RewardCount == 0)
            return;
        foreach (var item in RewardedItems)
            item.Validate(answer.Rewards.LastOrDefault(other => other.InstallationId == item.InstallationId));
    }
}

/// <summary>One friend's installation of the game. Ids that the server left out are empty.</summary>
public sealed class RewardedItem(string installationId, string installerId, long installTimestamp, bool rewardTaken)
{
    public string InstallationId { get; } = installationId;
    public string InstallerId { get; private set; } = installerId;
    public long InstallTimestamp { get; private set; } = installTimestamp;
    public bool RewardTaken { get; private set; } = rewardTaken;

    public void Take() => RewardTaken = true;

    public void Validate(RewardedItem? other)
    {
        if (other?.InstallationId != InstallationId)
            return;
        if (other.InstallerId != "")
            InstallerId = other.InstallerId;
        if (other.InstallTimestamp > 0)
            InstallTimestamp = other.InstallTimestamp;
        RewardTaken = other.RewardTaken;
    }

    internal static List<RewardedItem> ReadAll(JsonNode? list) => [.. (list as JsonArray ?? []).Select(Read)];

    static RewardedItem Read(JsonNode? item) =>
        new(
            item.Text("installation_id"),
            item.Text("installer_id"),
            item.Long("install_timestamp"),
            item.Bool("status")
        );
}

public sealed record RewardTakeAnswer(int RewardCount, IReadOnlyList<RewardedItem> Rewards)
{
    public static RewardTakeAnswer Read(JsonNode response) =>
        new(response.Int("reward_count"), RewardedItem.ReadAll(response.Get("rewards")));
}
