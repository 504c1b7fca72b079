using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Flow;

/// <summary>
/// What battles need of the balance: lanes for all that lies on them, and enemies who can fight. Asked of all that is sent
/// before it is taken, and again of each battle before it begins.
/// </summary>
/// <param name="need">Hears of each rule whether it is kept, the file, a word near the place and what is wrong.</param>
sealed class BattleNeeds(
    BlueprintsConfig blueprints,
    UpgradeHeroesConfig heroes,
    Action<bool, string, string, string> need
)
{
    /// <summary>The castles must not meet.</summary>
    const float MostShorter = 12;

    /// <param name="lanes">Those of its stage: how many building points each has.</param>
    public void CheckAct(LocationData act, IReadOnlyList<int> lanes)
    {
        need(
            lanes.Count == act.LinesCount,
            TrzaFilenames.WaveConfig,
            act.ViewId,
            $"{act.ViewId} has {lanes.Count} lanes with castles in place of {act.LinesCount}"
        );
        CheckObstacles(act, act.Obstacles, lanes);
    }

    /// <inheritdoc cref="CheckAct"/>
    public void CheckWave(LocationData act, WaveData wave, IReadOnlyList<int> lanes)
    {
        CheckObstacles(act, wave.Obstacle, lanes);
        foreach (var by in wave.ShorterLines)
            need(
                by is >= 0 and <= MostShorter,
                TrzaFilenames.WaveConfig,
                act.ViewId,
                $"no lane of {act.ViewId} can be shorter by {by}, only by 0 to {MostShorter}"
            );
        foreach (var type in wave.Steps.Select(step => step.Type).Distinct())
        {
            var skin = act.Skins.Find(skin => skin.Type == type);
            need(skin != null, TrzaFilenames.WaveConfig, act.ViewId, $"no enemy is a {type}");
            if (skin != null)
                need(
                    CanFight(skin.ViewId),
                    TrzaFilenames.WaveConfig,
                    skin.ViewId,
                    $"there is no enemy {skin.ViewId}, or it has no levels"
                );
        }
    }

    public void CheckDeck(DeckData deck)
    {
        var cards = deck.Cards.Where(card => card.CardId != "").ToList();
        need(cards.Count > 0, TrzaFilenames.DeckEnemiesConfig, "decks", $"the deck {deck.Id} has no cards");
        foreach (var card in cards)
            need(
                CanFight(card.CardId) && card.Level > 0,
                TrzaFilenames.DeckEnemiesConfig,
                card.CardId,
                $"the card {CardKeys.NameOf(card.CardId)} of deck {deck.Id} has no levels"
            );
    }

    void CheckObstacles(LocationData act, IEnumerable<ObstacleType[]> obstacles, IReadOnlyList<int> lanes)
    {
        foreach (var (type, line, point) in ObstacleInfo.Placed(obstacles))
        {
            need(
                blueprints.Obstacles.Any(obstacle => obstacle.Type == type),
                TrzaFilenames.WaveConfig,
                act.ViewId,
                $"there is no obstacle {type}"
            );
            need(
                line < lanes.Count && point < lanes[line],
                TrzaFilenames.WaveConfig,
                act.ViewId,
                $"{act.ViewId} has no point {point} on lane {line} for its {type}"
            );
        }
    }

    bool CanFight(string unit) =>
        blueprints.GetUnitBlueprintDataById(unit) != null
        && heroes.HeroesUpgradeData.Find(row => row.Id == unit) is { HasLevels: true };
}
