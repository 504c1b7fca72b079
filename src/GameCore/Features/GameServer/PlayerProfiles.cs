using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.GameServer;

/// <summary>A player as screens show him.</summary>
public interface IPlayerProfile
{
    string Id { get; }
    bool IsLocal { get; }

    /// <summary>May be empty; <see cref="ShownNickname"/> never is.</summary>
    string Nickname { get; }

    /// <summary>In unix seconds; -1 when it is not known.</summary>
    long RegisterDate { get; }
    double Score { get; }
    double WeeklyScore { get; }
    string? Country { get; }
    long League { get; }
    Icon Icon { get; }
    bool HasSubscription { get; }
    string? SubscriptionId { get; }
    long Spheres { get; }
    long WeeklySpheres { get; }
    string? ClanJoinToken { get; }
    ActiveBadge? ActiveBadge { get; }
    IEnumerable<PlayerBadge>? UnlockedBadges { get; }

    sealed string ShownNickname =>
        PlayerValidationHelper.ValidatedNickname(IsLocal ? Nickname : StageNames.Translate(Nickname), Id);
}

/// <summary>The player of this game, as he is at every moment.</summary>
public sealed class LocalPlayerProfile(IGameAdapter game) : IPlayerProfile
{
    public string Id => game.PlayerId;
    public bool IsLocal => true;
    public string Nickname => game.Nickname;
    public long RegisterDate => game.StartGameDate;
    public double Score => game.Score;
    public double WeeklyScore => game.WeeklyScore;
    public string? Country => game.Country;
    public long League => game.League;
    public Icon Icon => Icon.UpdateIcon(null, game.Icon);
    public bool HasSubscription => game.HasSubscription;
    public string? SubscriptionId => game.SubscriptionId;
    public long Spheres => game.Spheres;
    public long WeeklySpheres => game.WeeklySpheres;
    public string? ClanJoinToken => game.ClanJoinToken;
    public ActiveBadge? ActiveBadge => game.ActiveBadge;
    public IEnumerable<PlayerBadge>? UnlockedBadges => game.UnlockedBadges;
}

/// <summary>Another player, as the server last told of him. Whoever keeps it sees later answers, too.</summary>
public sealed class PlayerProfile(string id) : IPlayerProfile
{
    /// <summary>Seconds for which an answer is not asked for again.</summary>
    public const int ValidTime = 600;

    IPlayer? gamePlayer;
    bool profileValid;
    long lastSyncTime;

    public string Id => id;
    public bool IsLocal => false;
    public string Nickname => gamePlayer?.Nick ?? "";
    public long RegisterDate => gamePlayer?.RegisterDate ?? -1;
    public double Score => gamePlayer?.Score ?? 0;
    public double WeeklyScore => gamePlayer?.WeeklyScore ?? 0;
    public string? Country => gamePlayer?.Country;
    public long League => gamePlayer?.League ?? 0;
    public Icon Icon { get; private set; } = PredefinedIcon.DefaultIcon;
    public bool HasSubscription => gamePlayer?.HasSubscription ?? false;
    public string? SubscriptionId => gamePlayer?.SubscriptionId;
    public long Spheres => gamePlayer?.Spheres ?? 0;
    public long WeeklySpheres => gamePlayer?.WeeklySpheres ?? 0;
    public string? ClanJoinToken => gamePlayer?.ClanJoinToken;
    public ActiveBadge? ActiveBadge => gamePlayer?.ActiveBadge;
    public IEnumerable<PlayerBadge>? UnlockedBadges => gamePlayer?.UnlockedBadges;

    /// <summary>One that was found too old stays so, also when the clock goes back.</summary>
    public bool IsValid(long actualTime) => profileValid &= actualTime - lastSyncTime <= ValidTime;

    public void Invalidate() => profileValid = false;

    /// <summary>An answer about somebody else changes nothing.</summary>
    public void Apply(IPlayer? player, long currentTime)
    {
        if (player?.Id != Id)
            return;
        (gamePlayer, lastSyncTime, profileValid) = (player, currentTime, true);
        Icon = Icon.UpdateIcon(Icon, player.Icon);
    }
}
