using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Referrals;

/// <summary>A player's link for his friends, and those who came by it.</summary>
public interface IReferralsModule
{
    /// <summary>Empty until it is loaded.</summary>
    string ConnectionLink { get; }
    bool HasConnectionLink { get; }
    double InviteReward { get; }

    Task<AsyncResult<string>> LoadLink(string? playerId);
    Task<AsyncResult<RewardInformation>> LoadRewardInformation(string? playerId);

    /// <summary>Only tells the server. Paying is the caller's.</summary>
    Task<AsyncResult<RewardTakeAnswer>> TakeReward(string? playerId, string? installationId);
    double CalculateReward(int rewardCount);
    void OnGameConnected(IAnalyticsAdapter? analytics);
    JsonNode ToJson();
    void FromJson(JsonNode? node);
}

/// <summary>What the client and its mock do alike: the reward, and the count of friends for analytics.</summary>
public abstract class ReferralsModuleBase(ReferralsParameters settings) : IReferralsModule
{
    const string CountKey = "invtd_frnds_cnt";

    IAnalyticsAdapter? analytics;
    int invitedFriendsCount;

    public string ConnectionLink { get; protected set; } = "";
    public bool HasConnectionLink => ConnectionLink != "";
    public double InviteReward => Settings.InviteReward;

    protected ReferralsParameters Settings { get; } = settings;

    public abstract Task<AsyncResult<string>> LoadLink(string? playerId);
    public abstract Task<AsyncResult<RewardInformation>> LoadRewardInformation(string? playerId);
    public abstract Task<AsyncResult<RewardTakeAnswer>> TakeReward(string? playerId, string? installationId);

    public double CalculateReward(int rewardCount) => Math.Max(0, InviteReward * rewardCount);

    public void OnGameConnected(IAnalyticsAdapter? analytics) => this.analytics = analytics;

    public JsonNode ToJson() => new JsonObject { [CountKey] = invitedFriendsCount };

    public void FromJson(JsonNode? node)
    {
        if (node != null)
            invitedFriendsCount = node.Int(CountKey);
    }

    protected void CountFriend()
    {
        invitedFriendsCount++;
        analytics?.PostEvent("invite_friends", [], default);
        analytics?.AddNumberToUserProfile("invited_friends", invitedFriendsCount);
    }
}
