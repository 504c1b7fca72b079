/*
 * Names the pages of the game and the values handed to them, so that callers use fields where they
 * would otherwise repeat raw text. RoutKeys holds a key for each page, in the groups Hub, Battle
 * and Alerts. RoutArgKeys repeats these groups and has, for a page that takes a value, a class
 * with the page's name and a capital first letter. To open such a page, a caller takes the page's
 * key from the first class and the value's key from its namesake in the second. There is no logic
 * or changing state here, only texts turned into keys when their class is initialised.
 */
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Data;

/// <summary>The pages of the game by group. Each has a row among the screens of its subject.</summary>
public static class RoutKeys
{
    /// <summary>
    /// Each group is a static class of its own, so its keys are made apart from those of the other
    /// groups, and the same field name can occur in two of them.
    /// </summary>
    public static class Hub
    {
        /// <summary>
        /// The text becomes a RoutKey through a conversion that the type defines. Such a value
        /// cannot be const, so these fields are readonly and do not fit where C# wants a constant,
        /// as in a case label or an attribute.
        /// </summary>
        public static readonly RoutKey hubBattlePage = "68cc246316e1ac8b92d762beb55f8030";
        /// <summary>
        /// Battle has a debug too, with another text, so the group must be named with it.
        /// </summary>
        public static readonly RoutKey debug = "868e89cab83543bba1e4b53f2cc2f383";
        public static readonly RoutKey gBonus = "a371c537cee72a5eab167e0a001bdf83";
        public static readonly RoutKey hubCastlePage = "ca29fccd8ab97bdf3b1f3ceeeca6d26f";
        public static readonly RoutKey hubShopPage = "8a9c34d3dd5ff1aa6d5079af850b3624";
        public static readonly RoutKey hubHeroesPage = "6df9ee5b4bf3931e6b3f5edc6937109a";
        public static readonly RoutKey mining = "72ccf425379c2a6e27555013a16bbe2f";
        /// <summary>
        /// An alert that belongs to the hub stands here, as keysBoxAlert and subAlert do; the
        /// Alerts group does not hold them all.
        /// </summary>
        public static readonly RoutKey keysAlert = "be9cbc5048fd2af4609ad01379dffad3";
        public static readonly RoutKey offer = "8808e689617de68768331398e3c8f57a";
        public static readonly RoutKey chestRewards = "fa1d4fccd3360bf47e7ae03ef69e46ce";
        public static readonly RoutKey keysBoxAlert = "12d976abc0cb98553b96fbe197fb7cd6";
        public static readonly RoutKey keysBoxInfo = "88d5c03e27511ee870ddc30f199ad725";
        public static readonly RoutKey quests = "45c137e1674b3598992a6133dadaa322";
        public static readonly RoutKey subAlert = "76e8eafed71d6988c6d6e958bc895257";
        public static readonly RoutKey hubTowersPage = "59f6690915296db6e9546328b7d4b609";
        public static readonly RoutKey towerInfo = "b5d3c08cedefb4959ab24225a12a3562";
        public static readonly RoutKey heroInfo = "d7514792a18de4e87cef7356e27c38c6";
        public static readonly RoutKey keysInfo = "1bae10625ff7c08ee20e2e5f30b45a46";
        public static readonly RoutKey almanac = "567ba3030ecd4d2c122f02cada16f662";
    }

    public static class Battle
    {
        public static readonly RoutKey main = "bcecd92b0748eabe3b19ac9ce36a9d06";
        public static readonly RoutKey endBattle = "f40ac8268e89a5c13a63519a44808394";
        public static readonly RoutKey pause = "b18f46b36c453ffad4a0af6421a7675f";
        public static readonly RoutKey speedAlert = "7805a4c3cc3b54277e551717cb2801d8";
        public static readonly RoutKey debug = "acd537fdf56e3bb6ca20d31d0694956f";
        public static readonly RoutKey castSkill = "5521d4aeed2dec1e641656ebde06ab6d";
        public static readonly RoutKey spawnBuilding = "e4f234e501f6a704031c85305ce83f74";
        public static readonly RoutKey rewardInfo = "b8a7d27923fe58d072d433e2eceec98b";
    }

    /// <summary>
    /// Of these pages, offlineAlert and maxChestsAlert have no class in RoutArgKeys.Alerts; the
    /// others have one each.
    /// </summary>
    public static class Alerts
    {
        public static readonly RoutKey unitPropertyAlert = "46f5573eea67d21048978ec300f0ba09";
        public static readonly RoutKey extraMoneyAlert = "3a43bafdcb81c25ef373f9d48f961124";
        public static readonly RoutKey heroStatAlert = "d0a164377268eb0d5fae545ccdab06b3";
        public static readonly RoutKey propertyCategoryAlert = "392157e2cfeca1a9667a0b1e0cb0efb0";
        public static readonly RoutKey chestInfoAlert = "d2b89f7dcdf979c805667b846ba5f02a";
        public static readonly RoutKey addPurchaseHardAlert = "15d3021622b5e804c871dd76dced4396";
        public static readonly RoutKey offlineAlert = "d162f5b0760e6a6df1a3b976fe49c604";
        public static readonly RoutKey newEnemyAlert = "82ec785eb44e3f4b5200fedbad235738";
        public static readonly RoutKey addPurchaseKeysAlert = "1e473cdb7f08d080dde4c561e629445b";
        public static readonly RoutKey unlockChestAlert = "f047c3b2416c3bb878a7a7284978a750";
        public static readonly RoutKey maxChestsAlert = "98d7789e1fc17dca0807276f92107294";
        public static readonly RoutKey addPurchaseSoftAlert = "cfb4369e7e3bb782d82ca25c98af23da";
    }
}

/// <summary>Names under which the opener of a screen hands it values.</summary>
public static class RoutArgKeys
{
    /// <summary>
    /// The link between a page and its value is only the matching name: RoutKeys.Hub.hubShopPage
    /// goes with HubShopPage here. All these keys share one type, so the compiler accepts a key of
    /// the wrong page. Rename a page and its class together.
    /// </summary>
    public static class Hub
    {
        public static class HubShopPage
        {
            public static readonly RoutArgKey scrollTarget = "a1f8cc4d3588fe4e3adeffc1e3607485";
        }

        public static class Mining
        {
            public static readonly RoutArgKey viewModel = "2b03994909833af3a763d03c42448ed0";
        }

        public static class Offer
        {
            public static readonly RoutArgKey offerId = "16c9f9d81ebfac835055839561442bb8";
        }

        public static class ChestRewards
        {
            public static readonly RoutArgKey chests = "bbe75fa81dc422a5bf077a1c78459d9b";
        }

        public static class TowerInfo
        {
            public static readonly RoutArgKey buildingId = "cf3be87ed3ecc9e825a36e81c8fe94ce";
        }

        public static class HeroInfo
        {
            public static readonly RoutArgKey key = "e14121d73dccdce5cff24d67813e9d6a";
        }
    }

    /// <summary>
    /// Only four battle pages take a value; main, pause, speedAlert and debug have no class here.
    /// </summary>
    public static class Battle
    {
        public static class EndBattle
        {
            public static readonly RoutArgKey data = "96e7ebee96912035388e6edf52e83617";
        }

        public static class CastSkill
        {
            public static readonly RoutArgKey unitView = "cddc4221dec54dab2d1d6c6116eaa254";
        }

        public static class SpawnBuilding
        {
            public static readonly RoutArgKey buildingData = "b780ee5e97359e5de0785de4c77899b3";
        }

        public static class RewardInfo
        {
            public static readonly RoutArgKey viewData = "21178e5fa4088e27176879b1b919ccb9";
        }
    }

    public static class Alerts
    {
        public static class UnitPropertyAlert
        {
            public static readonly RoutArgKey unitPropertyKey = "1f8d0f2350f50ddc529bd94b6fd227fc";
        }

        public static class ExtraMoneyAlert
        {
            /// <summary>
            /// The name currencyData comes back in the three AddPurchase classes, each time with a
            /// different text. Take the key from the class of the page being opened, since the
            /// field name alone does not tell them apart.
            /// </summary>
            public static readonly RoutArgKey currencyData = "e7213dee1440b16acbf4675ddab34ad3";
        }

        public static class HeroStatAlert
        {
            public static readonly RoutArgKey heroStatData = "684ec3cb016f43d9183df0e5445b713f";
        }

        public static class PropertyCategoryAlert
        {
            public static readonly RoutArgKey categoryKey = "16453a9e1b88c08cf3482567b439a100";
        }

        public static class ChestInfoAlert
        {
            /// <summary>
            /// This page's key is named for a tier, while that of UnlockChestAlert is named for a
            /// chest, so the two are not interchangeable.
            /// </summary>
            public static readonly RoutArgKey chestTier = "34157dbb02077c43102fc4e8f29ffbe8";
        }

        public static class AddPurchaseHardAlert
        {
            public static readonly RoutArgKey currencyData = "580c3d87420424a3a8be78d5b68705d6";
        }

        public static class NewEnemyAlert
        {
            public static readonly RoutArgKey newEnemies = "cf587d75e21ab3809c973cbf6e93de40";
        }

        public static class AddPurchaseKeysAlert
        {
            public static readonly RoutArgKey currencyData = "ae44fe044efeb7dc78151462060c619d";
        }

        public static class UnlockChestAlert
        {
            public static readonly RoutArgKey chest = "b017421342f883e1ec842080006dd47e";
        }

        public static class AddPurchaseSoftAlert
        {
            public static readonly RoutArgKey currencyData = "fa14317711047b56e4bf62f837291eed";
        }
    }
}
