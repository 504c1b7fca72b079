using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Arena;

/// <summary>
/// Leagues: every battle wins or loses points, and they choose the next opponent. The standing is kept in the player's
/// save. Found in the root "core".
/// </summary>
public sealed class ArenaManager : IArenaPoints
{
    readonly LazyInject<BattleManager> battleManager = new();
    readonly GameState gameState;

    public ArenaManager(GameState gameState)
    {
        this.gameState = gameState;
        DI.Add(this, "core");
        DI.Add<IArenaPoints>(this, "core");
    }

    public ArenaConfig Config { get; } = DI.Need<ArenaConfig>();
    public ArenaViewConfig ViewConfig { get; } = DI.Need<IConfigsProvider>().GetConfig<ArenaViewConfig>().Needed();

    StorylineState Storyline => gameState.ActivitiesState.Storyline;

    /// <summary>Who closed the game in the middle of a battle has lost it.</summary>
    public void Init()
    {
        if (Storyline.IsBattleGoing)
            EndBattle(false);
    }

    /// <summary>The next battle of the storyline, for points.</summary>
    public void StartBattle()
    {
        if (battleManager.Value.IsBattle)
            return;
        Storyline.IsBattleGoing = true;
        battleManager.Value.StartBattle(Storyline.GetNextLocation());
        gameState.ActivitiesState.ForceSave();
    }

    /// <summary>Answers what a win gives or a defeat takes in the player's league, both as a positive number.</summary>
    public int EndBattle(bool isWin)
    {
        Storyline.IsBattleGoing = false;
        var league = GetLeague(GetPlayerLeague());
        var points = GetPlayerPoints() + (isWin ? league.WinPoints : -league.LosePoints);
        var player = gameState.PlayerState;
        player.ArenaPoints = Math.Clamp(points, 0, Config.LeaguesData[^1].Points);
        player.League = GetPlayerLeague();
        player.UpdateScore(player.ArenaPoints);
        return isWin ? league.WinPoints : league.LosePoints;
    }

    public int GetPlayerPoints() => gameState.PlayerState.ArenaPoints;

    public int GetPlayerLeague() => Config.GetLeagueOf(GetPlayerPoints()).League;

    public ArenaLeagueData GetLeague(int league) => Config.GetLeague(league);

    /// <summary>Where the next league begins; 0 in the last one.</summary>
    public int GetRequiredPoints() =>
        GetPlayerLeague() == Config.LeaguesData.Count ? 0 : GetLeague(GetPlayerLeague()).Points;

    public string GetLeagueName(int league) => VNGC.Localization.Get(GetLeagueNameKey(league));

    public string GetLeagueNameKey(int league) => $"PVP_ARENA_LEAGUE_NAME_{GetLeague(league).League}";

    /// <summary>A name for the opponent.</summary>
    public string GetRandomNickname() => ViewConfig.Nicknames[Rng.Looks.Range(0, ViewConfig.Nicknames.Count)];
}
