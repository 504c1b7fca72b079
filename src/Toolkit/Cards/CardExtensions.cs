using Vendral.Game.Meta.Cards;
using Vendral.Game.Meta.Chests;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;

namespace Vendral.Toolkit.Cards;

/// <summary>More questions about the player's cards and progress, and short ways to change them.</summary>
public static class CardExtensions
{
    extension(HeroesManager heroes)
    {
        /// <summary>Heroes since the player last looked.</summary>
        public int CountNewHero() => heroes.HeroesState.CountNewHero;

        public void ResetCounterNewHero() => heroes.HeroesState.ResetCounterNewHero();

        public int CountOpenHero() => heroes.HeroesState.HeroesOpen.Count;

        /// <summary>Without a question before a price that is dear.</summary>
        public bool UpgradeCard(string key) => DI.Need<Purchases>().TryBuy(heroes.NextLevel(key));
    }

    extension(HeroesState heroes)
    {
        /// <summary>Begins anew, for developers.</summary>
        public void Reset() => heroes.ReadSave(null);

        public void ResetCounterNewHero() => heroes.CountNewHero = 0;

        /// <summary>-1 for one that the player does not own.</summary>
        public int GetLvlHero(string key) => heroes.GetSaveData(key)?.Level ?? -1;

        /// <summary>-1 for one that the player does not own.</summary>
        public int GetCountCardHero(string key) => heroes.GetSaveData(key)?.CardsCount ?? -1;
    }

    extension(TutorialState tutorial)
    {
        /// <summary>Begins anew, for developers.</summary>
        public void Reset() => tutorial.ReadSave(null);
    }

    extension(SlotsState deck)
    {
        public int IndexLastOpenSlot => deck.HeroesSlots.Count - 1;
    }

    extension(BuildingsManager towers)
    {
        /// <summary>A stat at the next level; 0 when there is no further star.</summary>
        public float GetUpgradedStatValue(string key, string statKey) =>
            towers.GetSaveData(key) is { } tower && towers.GetTierData(tower.Tier) is { CardCount: > 0 }
                ? towers.GetStatValue(key, statKey, tower.Level + 1)
                : 0;
    }

    extension(BuildingsState towers)
    {
        public void SetBuildingLevel(string key, int level)
        {
            var tower = towers.OpenBuilding(key);
            (tower.Level, tower.CardsCount) = (level, 0);
        }
    }

    extension(ChestsManager chests)
    {
        /// <summary>The tutorial begins anew.</summary>
        public void ClearChests()
        {
            chests.State.Chests.Clear();
            chests.State.TutorialChestIndex = 0;
        }
    }
}
