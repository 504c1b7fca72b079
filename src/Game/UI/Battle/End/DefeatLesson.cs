using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.State;
using Vendral.Game.UI.Collections;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle.End;

/// <summary>Tells after a defeat what decided it, what helps against that, and how near he was.</summary>
public sealed class DefeatLesson : Component
{
    const string Anyhow = "DEFEAT_ANYHOW_TIP";
    const string Late = "DEFEAT_TIME_TIP";

    /// <summary>Of their castles. Who left more has no record to speak of: it would sound like mockery.</summary>
    const float MostOfRecord = .75f;

    readonly Label cause = null!;
    readonly Label tip = null!;

    /// <summary>What the player keeps of it.</summary>
    readonly Label feat = null!;

    public void Show(StorylineBattleInfo battle)
    {
        var (toll, worst) = (battle.Toll, battle.Toll.Worst);
        var against = worst == null ? Anyhow : TipAgainst(worst);
        // who gave up was beaten by nobody
        var (why, advice) =
            battle.BattleResult.Value == BattleResult.None ? ("DEFEAT_ANYHOW", Anyhow)
            : toll.IsOutOfTime ? ("DEFEAT_TIME", Late)
            : worst == null ? ("DEFEAT_ANYHOW", Anyhow)
            : worst.MainClass == ClassType.Boss ? ("DEFEAT_BOSS", "DEFEAT_BOSS_TIP")
            : (toll.Line is { } line ? $"DEFEAT_LANE_{line + 1}" : "DEFEAT_LANES", against);
        // who was called by another has no card
        var culprit = worst?.Data.Needed().GetComponent<DescriptionComponent>();
        cause.Localize(why, data: culprit == null ? "" : VNGC.Localization.Get(culprit.TitleKey));
        Advise([FindReinforcement(), (advice, ""), (against, ""), (Anyhow, ""), (Late, "")]);
        ShowFeat(toll, battle.Location);
    }

    /// <summary>How long he held out and how near he was. A rehearsal breaks no record.</summary>
    void ShowFeat(CastleToll toll, LocationInfo location)
    {
        var (left, record) = (toll.OpponentLeft, location.Record);
        var isRehearsal = DI.Need<BattleManager>().IsRehearsal;
        if (!isRehearsal)
            location.Record = Math.Min(left, record);
        feat.Localize(
            Percent(left) == Percent(1) ? "DEFEAT_HELD"
                : isRehearsal || left == record || Math.Min(left, record) > MostOfRecord ? "DEFEAT_NEAR"
                : left < record ? "DEFEAT_RECORD"
                : "DEFEAT_NO_RECORD",
            data: [DateUtils.SecondsToMMSS(toll.Held), Percent(left), Percent(record)]
        );

        // what stands is never told as nothing
        static string Percent(float share) => $"{Math.Max(1, MathF.Round(100 * share))}";
    }

    /// <summary>The best advice but that of the last defeat, which has not helped.</summary>
    void Advise((string Tip, string Card)[] advices)
    {
        var storyline = DI.Need<GameState>().ActivitiesState.Storyline;
        var (text, card) = advices.First(next => next.Tip.Length > 0 && next.Tip != storyline.LastAdvice);
        storyline.LastAdvice = text;
        var name = HeroCard.Find(card)?.Description.TitleKey;
        tip.Localize(text, data: name == null ? "" : VNGC.Localization.Get(name));
    }

    /// <summary>The card that would make the deck stronger at once, and by most; empty for none.</summary>
    static (string Tip, string Card) FindReinforcement()
    {
        var heroes = DI.Need<HeroesManager>();
        var deck = heroes.SlotState.HeroesSlots.Select(slot => slot.Key).Where(heroes.CheckOpenHero).ToList();
        // a level makes each card stronger by the same share, so it tells most where most of the mana goes
        var rising = deck.Where(heroes.CanRise).GroupBy(card => card);
        if (rising.MaxBy(copies => copies.Count() * HeroCard.Find(copies.Key)?.Blueprint.Price) is { } best)
            return ("DEFEAT_LEVEL_TIP", best.Key);
        var better = heroes.OwnedKeys.Except(deck).Where(card => deck.Exists(other => IsBetter(card, other)));
        return better.MaxBy(card => (HeroCard.LookOf(card).Rarity, heroes.GetRank(card)?.Value)) is { } waiting
            ? ("DEFEAT_DECK_TIP", waiting)
            : ("", "");

        bool IsBetter(string card, string other) =>
            HeroCard.LookOf(card).Rarity > HeroCard.LookOf(other).Rarity
            && heroes.GetRank(card)?.Value >= heroes.GetRank(other)?.Value;
    }

    static string TipAgainst(UnitInfo enemy) =>
        enemy.MainClass switch
        {
            ClassType.Fast or ClassType.Skeleton => "DEFEAT_PACK_TIP",
            ClassType.Crossbowman or ClassType.Icewizard or ClassType.Darkwizard => "DEFEAT_SHOOTER_TIP",
            ClassType.Range or ClassType.Mage or ClassType.Ranger => "DEFEAT_SHOOTER_TIP",
            ClassType.Minotaur or ClassType.General or ClassType.Tank or ClassType.Boss => "DEFEAT_GIANT_TIP",
            _ => Anyhow,
        };
}
