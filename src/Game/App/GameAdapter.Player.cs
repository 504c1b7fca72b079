/*
 * The framework reads the player's identity and scores here, straight from the player manager and
 * the state it holds. Changes go the other way, through the manager's own methods, and their
 * results return through callbacks. Registering and updating are the same operation.
 */
using Vendral.Game.Arena;
using Vendral.Game.Meta.Player;
using Vendral.Game.State;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.Game.App;

// Who the player is.
public sealed partial class GameAdapter
{
    public string PlayerId => playerManager.PlayerId;
    public string PlayerKey => Player.PrivateKey;
    public string Nickname => playerManager.ValidatedNickname;
    public string Icon => Player.Icon;
    public string Country => Player.Country;
    public string ConfigVersion => "0.1.0";
    public long League => Player.League;
    public double Score => Player.Score;
    public double WeeklyScore => Player.WeeklyScore;
    public long Spheres => Player.Spheres;
    public long WeeklySpheres => Player.WeeklySpheres;
    public long StartGameDate => Player.StartGameDate;

    /// <summary>
    /// Asked of the manager at each use, so the properties above follow it if it takes another
    /// state object.
    /// </summary>
    PlayerState Player => playerManager.Player;

    /// <inheritdoc cref="PlayerManager.ValidatePlayer"/>
    public Task<AsyncResult> ValidateLocalPlayer() => playerManager.ValidatePlayer();

    public void UpdateWeeklyScores() => playerManager.UpdateWeeklyScores();

    public string SuggestNickname()
    {
        var names = DI.Need<IConfigsProvider>().GetConfig<ArenaViewConfig>().Needed().Nicknames;
        // Names are translated before they are measured, since the limit concerns the text that
        // the player will see and its length differs between languages.
        var fitting = names
            .Select(StageNames.Translate)
            .Where(name => name.Length <= PlayerValidationHelper.NicknameMaxLength)
            .ToList();
        // The upper bound is the count, so the draw relies on at least one name that fits.
        return fitting[Rng.Looks.Range(0, fitting.Count)];
    }

    public void RegisterPlayer(string nickname, string icon, string country, Block? onSuccess, FailBlock? onFail) =>
        UpdatePlayer(nickname, icon, country, onSuccess, onFail);

    public void UpdatePlayer(string nickname, string icon, string country, Block? onSuccess, FailBlock? onFail) =>
        playerManager.UpdatePlayer(nickname, icon, country).ReportTo(onSuccess, onFail);
}
