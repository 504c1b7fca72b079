using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Clans.Core;

// Asking the server how the player stands, and telling it his score.
public sealed partial class ClanCore
{
    /// <summary>Seconds.</summary>
    const float InfoInterval = 60;

    long? lastUpdateTime;
    (long NextTime, bool IsHis) knownBattle;
    double infoAskedAt = double.NegativeInfinity;

    /// <summary>The <see cref="State"/> has taken in what is new. Null for a player without a clan, also right after he left.</summary>
    public event Block<PlayerMainInfo?>? OnMainInfo;

    /// <summary>Validates unless that has been done.</summary>
    public async Task<AsyncResult> FullStateInitialize(bool force = false) =>
        force || !State.Initialized ? await Validate() : default;

    /// <summary>
    /// For every frame in which somebody looks: asks now and then what is new in the player's clan, or whether it has let him
    /// in.
    /// </summary>
    /// <param name="isWhole">Asks for a member, too, who is in the clan and who would like to join it.</param>
    public void KeepFresh(bool isWhole = false)
    {
        if (Loop.Real.Now - infoAskedAt < InfoInterval || !State.IsUserInClan)
            return;
        infoAskedAt = Loop.Real.Now;
        (State.Role.IsClanMember() && !isWhole ? ValidateUserInfo() : Validate()).Forget();
    }

    /// <summary>Loads the membership, the clan and what is new in it. A failure leaves the state as it was.</summary>
    public async Task<AsyncResult> Validate()
    {
        DebugUtils.Log(LogTag, "ValidatePlayer");
        var asked = memberships;
        var view = await Connection.GetClanUser(PlayerId, PlayerId);
        if (!view.Success)
            return view.Outcome;
        Clan? clan = null;
        PlayerMainInfo? info = null;
        if (view.Result.User is { ClanId.Length: > 0 } user)
        {
            clan = ClanCache.GetClan(user.ClanId);
            if (await GetClanAndValidateProfiles(clan, onlyClanMembers: false) is { Success: false } noClan)
                return noClan.Outcome;
            // the list of members may be older than he
            if (clan.GetUser(user.Id) == null)
                clan.AddClanUser(user);
            var main = await LoadMainInfo();
            if (!main.Success)
                return main.Outcome;
            info = main.Result;
        }
        // he joined or left meanwhile, so these answers are older than what is known
        if (asked != memberships)
            return await Validate();
        (State.Initialized, State.Validated) = (true, true);
        State.SetMembership(view.Result, clan);
        // also a clan that he has entered without an answer
        if (State.User is { } member && member.PushesStatus != State.PushesStatus)
            SwitchPushes(State.PushesStatus).Forget();
        Apply(info);
        Defaults.SettleDebts(PlaceOfSpendResources.CreateClan, State.Role.IsAdministrator() ? Founder : "");
        Defaults.SettleDebts(PlaceOfSpendResources.UpdateClan, clan == null ? "" : InThisHour(LookOf(clan)));
        UpdateScore(UpdateImportance.Important).Forget();
        return default;
    }

    /// <summary>
    /// Loads only what is new in the clan. The rest follows where the clan battle has begun or ended, and where there is none
    /// any more, which is how the news look to somebody who has been sent away.
    /// </summary>
    public async Task<AsyncResult> ValidateUserInfo()
    {
        var main = await LoadMainInfo();
        if (!main.Success || !State.IsUserInClan)
            return main.Outcome;
        if (BattleIn(main.Result) != knownBattle)
            return await Validate();
        Apply(main.Result);
        return default;
    }

    /// <summary>Refused while the last attempt is more recent than the importance allows, and for who is no member.</summary>
    public async Task<AsyncResult> UpdateScore(UpdateImportance importance)
    {
        var (now, least) = (
            TimeModule.ActualTime,
            importance switch
            {
                UpdateImportance.Default => Params.UpdateRequestDelay,
                UpdateImportance.Important => Params.UpdateRequestImportantDelay,
                _ => 0,
            }
        );
        if (lastUpdateTime is { } last && Math.Abs(now - last) < least)
            return refused;
        lastUpdateTime = now;
        if (ClanWhere(ClanRole.Member) is not { } clan)
            return refused;
        Game.UpdateWeeklyScores();
        var answer = await Connection.UpdateScore(
            PlayerId,
            clan.Id,
            Game.Score,
            Game.Spheres,
            Game.WeeklySpheres,
            Game.GenerateAdditionalScoreData()
        );
        if (answer.Success)
            clan.UpdateScore(answer.Result);
        return answer.Outcome;
    }

    Task<AsyncResult<PlayerMainInfo>> LoadMainInfo()
    {
        infoAskedAt = Loop.Real.Now;
        return Connection.GetUserMainInfo(PlayerId, needTopReward: true, State.GlobalChatLastFeedItemId);
    }

    void Apply(PlayerMainInfo? info)
    {
        State.GlobalChatUnreadedMessageCount = info?.GlobalChatUnread ?? 0;
        State.UnreadedMessageCount = info?.Unread ?? 0;
        if (info != null)
            (State.LastFeedItemId, State.Events, knownBattle) = (info.LastEntry, info.Events, BattleIn(info));
        OnMainInfo.SafeInvoke(info);
    }

    static (long, bool) BattleIn(PlayerMainInfo info) => (info.NextBattleTime, info.HaveBattle);
}

public enum UpdateImportance
{
    Default,
    Important,
    Force,
}
