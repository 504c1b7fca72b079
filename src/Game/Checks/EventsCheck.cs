using Vendral.Clans.Core;
using Vendral.Game.Seasonal;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.DailyLogin;
using Vendral.GameCore.Features.Roulette;

namespace Vendral.Game.Checks;

/// <summary>Holds the calendars, the carousel and the clan battle against the goods that there are, and against what the game starts.</summary>
static class EventsCheck
{
    public static void Run(GoodsCheck goods)
    {
        CheckCalendars(goods);
        CheckCarousel(goods);
        CheckClanBattle(goods);
    }

    static void CheckCalendars(GoodsCheck goods)
    {
        const string Name = DailyLoginFeatureConfig.ShippedParams;
        var calendars = goods.ReadParams<DailyLoginConfig>(Name).DailyLoginElementConfigs;
        foreach (var id in new[] { Calendar.First, Calendar.Following }.Except(calendars.Select(c => c.Id)))
            goods.Report($"params/{Name}", "dl_list", $"there is no calendar {id}");
        foreach (var calendar in calendars)
        {
            var days = calendar.RewardsList.ConvertAll(r => r.Day);
            if (days.Count != calendar.DayTimeDuration || days.Index().Any(day => day.Item != day.Index + 1))
                goods.Report(
                    $"params/{Name}",
                    $"\"id\":{calendar.Id},",
                    $"the calendar {calendar.Id} needs each of its days once"
                );
            CheckRewards(goods, Name, calendar.RewardsList);
        }
    }

    static void CheckCarousel(GoodsCheck goods)
    {
        const string Name = RouletteFeatureConfig.ShippedParams;
        var config = goods.ReadParams<RouletteConfig>(Name);
        // otherwise the odds that the player is shown would not be the true ones
        Need(
            Math.Abs(config.ProbabilityConfigs.Sum(c => c.Probability) - 1) < 1e-4,
            "probabilities",
            "the chances must add up to 1"
        );
        Need(
            config.ElementConfigs.Exists(s => s.Id == Carousel.Season),
            "roulette_list",
            $"there is no season {Carousel.Season}"
        );
        var chests = config.ProgressChestConfigs;
        if (
            chests.DistinctBy(c => c.Id).Count() < chests.Count
            || chests.Zip(chests.Skip(1)).Any(pair => pair.First.SpinCount > pair.Second.SpinCount)
        )
            goods.ReportSlip(
                $"params/{Name}",
                "progress_chest",
                "each chest needs an id of its own, and no fewer spins than the one before it"
            );
        foreach (var season in config.ElementConfigs)
        {
            var near = $"\"id\":\"{season.Id}\"";
            var rarities = season.Rewards.Select(r => r.MainReward?.Rarity ?? 0).ToHashSet();
            Need(
                rarities.SetEquals(config.ProbabilityConfigs.Select(c => c.Rarity)),
                near,
                "cells and chances must have the same rarities"
            );
            Need(season.Rewards.Exists(r => r.TutorialReward), near, "no cell is the free spin's");
            Need(
                season.TicketRollPrice > 0 && (config.OnlyByTickets || season.HardRollPrice > 0),
                near,
                "a spin costs nothing: each of its prices must be above 0"
            );
            if (season.Id != RouletteFeature.DefaultSeason)
                foreach (var id in chests.Select(c => c.Id).Except(season.ChestRewards.Select(c => c.Id)))
                    Need(false, near, $"the chest {id} is empty");
            CheckRewards(goods, Name, season.Rewards);
            CheckRewards(goods, Name, season.ChestRewards.SelectMany(chest => chest.Rewards));
        }

        void Need(bool fine, string near, string text)
        {
            if (!fine)
                goods.Report($"params/{Name}", near, text);
        }
    }

    static void CheckClanBattle(GoodsCheck goods)
    {
        const string Name = ClansFeatureConfig.ShippedParams;
        var battle = goods.ReadParams<ClanParams>(Name).Events.Battle;
        if (battle.PersonalPrizes.Count < battle.NumberOfPersonalPrizes)
            goods.Report($"params/{Name}", "pers_prizes", "a place within the clan has no prize");
        foreach (var prize in battle.ClanPrizes.Concat(battle.PersonalPrizes).SelectMany(prizes => prizes))
            goods.Reward($"params/{Name}", prize);
    }

    static void CheckRewards<T>(GoodsCheck goods, string name, IEnumerable<RewardChoice<T>> choices)
        where T : RewardConfig
    {
        foreach (var reward in choices.SelectMany(c => new[] { c.MainReward, c.AlternativeReward }).OfType<T>())
            goods.Reward($"params/{name}", reward.AdditionalInfo);
    }
}
