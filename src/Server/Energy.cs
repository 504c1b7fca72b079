using System.Text.Json.Nodes;

namespace Vendral.Server;

enum EnergySource
{
    Crystals,
    Advertisement,
    Money,
}

/// <summary>What a player's battles cost where the arena has energy. Only the time at which it will be full is kept.</summary>
sealed class Energy(Store store, long id, long now)
{
    const int Most = 5;
    const int RegenTime = 20 * Subject.Minute;
    const int BuysInDay = 3;
    const int AdPause = 30 * Subject.Minute;

    long FullTime => store.Number("select max(energy_full, $2) from fighters where id = $1", id, now);
    long Missing => Math.Min(Most, (FullTime - now + RegenTime - 1) / RegenTime);
    long NextAd => store.Number("select next_ad from fighters where id = $1", id);
    long BuysToday =>
        store.Number("select iif(buy_day = $2, buys, 0) from fighters where id = $1", id, now / Subject.Day);

    /// <summary>After the clock was put back, no wait is longer than it can be; what is bought would go into that hole.</summary>
    public void LimitWaits() =>
        store.Write(
            "update fighters set energy_full = min(energy_full, $2), next_ad = min(next_ad, $3) where id = $1",
            id,
            now + Most * RegenTime,
            now + AdPause
        );

    public void Spend()
    {
        if (Missing == Most)
            throw new RefusedException(Refusal.NotAllowed, "There is no energy left.");
        Add(-1);
    }

    /// <param name="purchaseId">One that was counted already changes nothing; an empty one is always new.</param>
    public void Buy(long count, EnergySource source, string purchaseId)
    {
        if (count < 1 || !Enum.IsDefined(source))
            throw new RefusedException(Refusal.Invalid, "Such energy is not for sale.");
        if (
            purchaseId != ""
            && store.Write("insert or ignore into energy_purchases values ($1, $2)", id, purchaseId) == 0
        )
            return;
        switch (source)
        {
            case EnergySource.Crystals when BuysToday < BuysInDay:
                store.Write(
                    "update fighters set buys = $2, buy_day = $3 where id = $1",
                    id,
                    BuysToday + 1,
                    now / Subject.Day
                );
                break;
            case EnergySource.Advertisement when NextAd <= now:
                store.Write("update fighters set next_ad = $2 where id = $1", id, now + AdPause);
                break;
            case not EnergySource.Money:
                throw new RefusedException(Refusal.NotAllowed, "It is too early for more energy of this kind.");
        }
        Add(Math.Min(count, Most));
    }

    /// <summary>A time that nobody has to wait for is -1.</summary>
    public JsonObject Tell()
    {
        var (missing, full, nextAd) = (Missing, FullTime, NextAd);
        return new()
        {
            ["energy"] = Most - missing,
            ["max_energy"] = Most,
            ["regen"] = missing > 0 ? full - (missing - 1) * RegenTime : -1,
            ["full_regen_time"] = missing > 0 ? full : -1,
            ["ads_regen_time"] = nextAd > now ? nextAd : -1,
            ["buys_left"] = BuysInDay - BuysToday,
            ["can_buy_by_ads"] = nextAd <= now,
            ["can_buy_by_real"] = true,
        };
    }

    void Add(long count) =>
        store.Write("update fighters set energy_full = $2 where id = $1", id, FullTime - count * RegenTime);
}
