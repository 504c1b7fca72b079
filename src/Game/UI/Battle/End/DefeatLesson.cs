using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Game.UI.Battle.End;

/// <summary>Tells after a defeat what decided it, what helps against that, and what it cost.</summary>
public sealed class DefeatLesson : Component
{
    readonly Label cause = null!;
    readonly Label tip = null!;

    /// <summary>Holds what was won in the battle and lost with it.</summary>
    readonly Node lost = null!;
    readonly Node lostItems = null!;
    readonly Node lostItem = null!;

    public void Show(StorylineBattleInfo battle)
    {
        var toll = battle.Toll;
        // who gave up was beaten by nobody
        if (battle.BattleResult.Value == BattleResult.None)
            Say("DEFEAT_ANYHOW", "DEFEAT_ANYHOW_TIP");
        else if (toll.IsOutOfTime)
            Say("DEFEAT_TIME", "DEFEAT_TIME_TIP");
        else if (toll.Worst is not { } worst)
            Say("DEFEAT_ANYHOW", "DEFEAT_ANYHOW_TIP");
        else if (worst.MainClass == ClassType.Boss)
            Say("DEFEAT_BOSS", "DEFEAT_BOSS_TIP", worst);
        else
            Say(toll.Line is { } line ? $"DEFEAT_LANE_{line + 1}" : "DEFEAT_LANES", TipAgainst(worst), worst);
        if (FindReinforcement() is var (key, card))
            tip.Localize(key, data: VNGC.Localization.Get(HeroCard.Find(card).Needed().Description.TitleKey.Needed()));
        lostItems.Fill(battle.RewardInfo.Lost, lostItem, (item, money) => item.Need<GameRewardView>().Show(money));
        lost.Active = battle.RewardInfo.Lost.Count > 0;
    }

    void Say(string causeKey, string tipKey, UnitInfo? culprit = null)
    {
        // who was called by another has no card
        var words = culprit?.Data.Needed().Data.GetComponent<DescriptionComponent>();
        cause.Localize(causeKey, data: words == null ? "" : VNGC.Localization.Get(words.TitleKey));
        tip.Localize(tipKey);
    }

    /// <summary>A card that makes the deck stronger at once, which helps more than any advice for the fight.</summary>
    static (string Tip, string Card)? FindReinforcement()
    {
        var heroes = DI.Need<HeroesManager>();
        var deck = heroes.SlotState.HeroesSlots.Select(slot => slot.Key).Where(heroes.CheckOpenHero).ToList();
        if (deck.Find(heroes.CanRise) is { } ready)
            return ("DEFEAT_LEVEL_TIP", ready);
        var better = heroes.OwnedKeys.Except(deck).FirstOrDefault(card => deck.Exists(other => IsBetter(card, other)));
        return better == null ? null : ("DEFEAT_DECK_TIP", better);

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
            _ => "DEFEAT_ANYHOW_TIP",
        };
}
