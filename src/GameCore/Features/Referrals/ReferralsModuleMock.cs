using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Referrals;

/// <summary>Makes friends up, for work on the screens without a server.</summary>
public sealed class ReferralsModuleMock(ReferralsParameters settings) : ReferralsModuleBase(settings)
{
    const string Link = "https://vendral.example/invite/mock";
    const int LeastAge = 2 * 3600;
    const int MostAge = 7 * 24 * 3600;
    const float NotTakenShare = .67f;

    static Rng Chance => Rng.Looks;

    public override Task<AsyncResult<string>> LoadLink(string? playerId) => Answer(ConnectionLink = Link);

    public override Task<AsyncResult<RewardInformation>> LoadRewardInformation(string? playerId) =>
        Answer(new RewardInformation(Some(0, 10, () => AnyItem(AnyId())), Some(0, 5, AnyTime)));

    public override Task<AsyncResult<RewardTakeAnswer>> TakeReward(string? playerId, string? installationId)
    {
        var rewards = Some(1, 8, () => AnyItem(installationId ?? AnyId()));
        CountFriend();
        return Answer(new RewardTakeAnswer(rewards.Count, rewards));
    }

    static Task<AsyncResult<T>> Answer<T>(T result) => Task.FromResult(new AsyncResult<T>(result));

    static List<T> Some<T>(int least, int below, Func<T> make) =>
        [.. Enumerable.Range(0, Chance.Range(least, below)).Select(_ => make())];

    static RewardedItem AnyItem(string id) => new(id, AnyId(), AnyTime(), Chance.Value > NotTakenShare);

    static string AnyId() => $"{Chance.Range(1, 20)}";

    static long AnyTime() => Device.Clock.GetUtcNow().ToUnixTimeSeconds() - Chance.Range(LeastAge, MostAge);
}
