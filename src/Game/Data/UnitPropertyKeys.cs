using System.Text.Json;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.Game.Data;

/// <summary>Names a property of units (damage, health...) in balance files, in the save and in the interface.</summary>
[JsonConverter(typeof(UnitPropertyKeyConverter))]
public sealed class UnitPropertyKey(string? key = "") : BaseKey(key)
{
    public static implicit operator UnitPropertyKey(string? key) => new(key);

    /// <summary>Files may write a key as it is called in <see cref="UnitPropertyKeys"/>: "health".</summary>
    public static UnitPropertyKey Parse(string text) => UnitPropertyKeys.ByName.GetValueOrDefault(text) ?? text;
}

/// <summary>Names a group of castle properties that is upgraded as a whole.</summary>
[JsonConverter(typeof(UnitPropertyCategoryKeyConverter))]
public sealed class UnitPropertyCategoryKey(string? key = "") : BaseKey(key)
{
    public static implicit operator UnitPropertyCategoryKey(string? key) => new(key);

    /// <summary>Files may write a key as it is called in <see cref="UnitPropertyCategoryKeys"/>: "attack".</summary>
    public static UnitPropertyCategoryKey Parse(string text) =>
        UnitPropertyCategoryKeys.ByName.GetValueOrDefault(text) ?? text;
}

public sealed class LabPropertyKey(string? key = "") : BaseKey(key)
{
    public static implicit operator LabPropertyKey(string? key) => new(key);

    /// <summary>Files may write a key as it is called in <see cref="LabPropertyKeys"/>: "health".</summary>
    public static LabPropertyKey Parse(string text) => LabPropertyKeys.ByName.GetValueOrDefault(text) ?? text;
}

public sealed class BonusPropertyKey(string? key = "") : BaseKey(key)
{
    public static implicit operator BonusPropertyKey(string? key) => new(key);
}

public static class UnitPropertyCategoryKeys
{
    public static readonly UnitPropertyCategoryKey attack = "3bcb7779cb104f86b00bcb3948fad56a";
    public static readonly UnitPropertyCategoryKey defence = "0cf3d1c6d28d4469979df14fb3d4667b";
    public static readonly UnitPropertyCategoryKey economy = "cb42490c4b2a404c846c902f43631b42";

    // after all others, since it reads them
    internal static readonly IReadOnlyDictionary<string, UnitPropertyCategoryKey> ByName =
        KeyNames.In<UnitPropertyCategoryKey>(typeof(UnitPropertyCategoryKeys));
}

/// <summary>By these servers name a part of the laboratory, whatever its id in the save.</summary>
public static class LabPropertyKeys
{
    public static readonly LabPropertyKey attackSpeed = "624ce4306f96415aaf79d3f7b5c258ff";
    public static readonly LabPropertyKey regeneration = "65a7881d6b6047bb84ff83a3e285a048";
    public static readonly LabPropertyKey health = "59e40023dc2644e585eaffea0c8730b5";
    public static readonly LabPropertyKey damage = "76906be0163e40869d969ed12b278006";

    // after all others, since it reads them
    internal static readonly IReadOnlyDictionary<string, LabPropertyKey> ByName = KeyNames.In<LabPropertyKey>(
        typeof(LabPropertyKeys)
    );
}

public static class UnitPropertyKeys
{
    public static readonly UnitPropertyKey armor = "548de92f1191414290ba3a7077ecc211";
    public static readonly UnitPropertyKey armorAbsolute = "e5ac7f67f14b4abe82608e1d977ccae4";
    public static readonly UnitPropertyKey attackSpeed = "d6c1c0a3c4b1434ea169f3f04935891c";
    public static readonly UnitPropertyKey knightDamage = "2aed44adc88349b5b1cd31bee5afd1b8";
    public static readonly UnitPropertyKey knightHealth = "75080ed6bdf04162bbe2e1383f617e66";
    public static readonly UnitPropertyKey countdown = "1ac4b4edbaf64542b1541052f3fff55a";
    public static readonly UnitPropertyKey criticalChance = "055f7a49e6394708a3a4a2eb892f76cc";
    public static readonly UnitPropertyKey criticalMultiplier = "777cda7651a84f8f9970d74fc51be2c7";
    public static readonly UnitPropertyKey superCriticalChance = "e03becfa1d554d08ad546eee0b9e9c28";
    public static readonly UnitPropertyKey damage = "2f343819ecd84b2f985c53feedb010f2";
    public static readonly UnitPropertyKey health = "aa9ac59fb5c144b7b6d041ace1e1d10c";
    public static readonly UnitPropertyKey moveSpeed = "70deb3b0942a49d2a9e0f38e9b435efc";
    public static readonly UnitPropertyKey objectRadius = "c5d0dff21b9f44a9bbef557585317211";
    public static readonly UnitPropertyKey projectileSpeed = "00b61fe9c2e544ab8044c3f502dc042b";
    public static readonly UnitPropertyKey range = "9a69bf80f1c24c9b98185ba17b0a2393";
    public static readonly UnitPropertyKey regeneration = "5dacc642c30c478c85de04afbc72a039";
    public static readonly UnitPropertyKey rewardUnitBattle = "572353a422f34cefa999f26ca9a29e86";
    public static readonly UnitPropertyKey rewardWaveBattle = "5389bc4a4b254c50aef7de9b343c624c";
    public static readonly UnitPropertyKey rewardUnitSoft = "6875c0e5b77547a997891451ff9540ea";
    public static readonly UnitPropertyKey rewardWaveSoft = "cb8fc2d5734947d9bf07a41144f94172";
    public static readonly UnitPropertyKey rewardSoftChance = "914e375f47fe4137bdd9aa15f17c4864";
    public static readonly UnitPropertyKey towerArcherRange = "c96b603aa62449d293aa1d8ad0f0279f";
    public static readonly UnitPropertyKey towersCount = "1857e496b5844040ab198b8a541d3ab4";
    public static readonly UnitPropertyKey archerHealth = "add7bf02104b41aa9ea1548bcbccbf64";
    public static readonly UnitPropertyKey archerAttack = "97f98dc5bb704c8aba1f4b6fb9fad0ac";
    public static readonly UnitPropertyKey fireballsCount = "4cd5fd434008447086be82c1c377f28c";
    public static readonly UnitPropertyKey fireballsSpeed = "98976de5495c4a55b3732caefc5e206e";
    public static readonly UnitPropertyKey luckCooldown = "28d23100b3184486a178aff3f01dff6a";
    public static readonly UnitPropertyKey luckChance = "8c0cc8821aa5422abf95692810be9899";
    public static readonly UnitPropertyKey reboundChance = "e34e022b7c964922933952689298eb5e";
    public static readonly UnitPropertyKey reboundCount = "c55ba05ea7904093a597f51b7187e398";
    public static readonly UnitPropertyKey reboundRange = "b7f5d9de69284e36abb2e084f9f1cc4c";
    public static readonly UnitPropertyKey pushingBackRadius = "caccfef184154888920f8d3f68090fcb";
    public static readonly UnitPropertyKey pushingBackCooldown = "1b19dddb816947f1bcaa0e181fd4cd26";
    public static readonly UnitPropertyKey alchemyCooldown = "a8d008d7096c4a898b64c3bda3c928ab";
    public static readonly UnitPropertyKey alchemyGold = "579ad6b123f44ba0987c9c2465deed30";
    public static readonly UnitPropertyKey knightSpawnChance = "4de8ea544c014722872ff098147ab001";
    public static readonly UnitPropertyKey archerSpawnChance = "f0ba6d654b77434a8d4532bdf42f7f41";
    public static readonly UnitPropertyKey vampirism = "904dc2d19aa54ecd934e816cf94e890f";
    public static readonly UnitPropertyKey physicalArmor = "2bf8b11d94d9491d8257e48dad579183";
    public static readonly UnitPropertyKey magicArmor = "65f1a26578a44edb93d01b2d910008be";
    public static readonly UnitPropertyKey ruinsHealth = "7406cd9fcdc64e5a8e6304774fa0a5c4";
    public static readonly UnitPropertyKey goldRewardCoefficient = "b704591bacf94ce1947800682d6ac5f3";
    public static readonly UnitPropertyKey damageToShip = "559b578956094564b04f64114c39593a";
    public static readonly UnitPropertyKey summonAttackSpeed = "58fb5e44d2f14fd5ba50937345f41d00";
    public static readonly UnitPropertyKey cooldown = "ad794c8df9be4c1fb89fb9b3ed0648e4";
    public static readonly UnitPropertyKey manacost = "8d5ca7fb1dbf4488b6cc9c33977fa0c3";
    public static readonly UnitPropertyKey lifeTime = "d5e88fc76477476db48b09f67efd12ce";
    public static readonly UnitPropertyKey skillRadius = "bdfd420bcd664a03adfb502f6e2cd854";
    public static readonly UnitPropertyKey effectDuration = "0f455a2c26b14f4193bf38ff86e7eae1";
    public static readonly UnitPropertyKey projectileEffect = "6fee9949192e4a8395bba25fa0ac4bf4";
    public static readonly UnitPropertyKey summonedEntityDamage = "0b3db8da774e455f94598675eaaf181b";
    public static readonly UnitPropertyKey summonedEntityHealth = "c46770ac17a34e8fb0e0d7f4c6904461";
    public static readonly UnitPropertyKey barrelDamage = "03bdf878f59e4534946a1bccbdbd52d4";
    public static readonly UnitPropertyKey price = "9f6b9abd9246428aae33f3344f845c48";
    public static readonly UnitPropertyKey fiendSkillDamage = "b7f06b20ff6a45e7b0f8d8aed30561c5";

    // after all others, since it reads them
    internal static readonly IReadOnlyDictionary<string, UnitPropertyKey> ByName = KeyNames.In<UnitPropertyKey>(
        typeof(UnitPropertyKeys)
    );

    /// <summary>As files write it.</summary>
    public static string NameOf(UnitPropertyKey key) => ByName.FirstOrDefault(known => known.Value == key).Key ?? key;

    public static class Mine
    {
        public static readonly UnitPropertyKey health = "227429305d404666b46bda1497c95250";
        public static readonly UnitPropertyKey increaseCurrency = "aa532a8a5ca3419ea41702dd3ad9a0ae";
    }

    public static class TowerDefence_1_Archer
    {
        public static readonly UnitPropertyKey health = "aa31c9b194d046dfa178dee6bb1e93e2";
        public static readonly UnitPropertyKey damage = "cd886fcce4b24df79370193c94c889c1";
        public static readonly UnitPropertyKey range = "e77ab1c71e8f4e538f29d13420f643a5";
    }

    public static class TowerDefence_2_Summon
    {
        public static readonly UnitPropertyKey health = "dab5a2edae764a98b08584676ef209f9";
        public static readonly UnitPropertyKey summonHealth = "ca52897e00a4404c90a2f7c441529e5d";
        public static readonly UnitPropertyKey summonDamage = "493efaa5fc2a437aaa4a8203a8b8eddc";
    }

    public static class TowerDefence_3_Lightning
    {
        public static readonly UnitPropertyKey health = "ca709611f84e49b4b5a291ef88be9dff";
        public static readonly UnitPropertyKey damage = "094182bd1ba74e61a7d14382d9891001";
        public static readonly UnitPropertyKey range = "a63cd83c130a44e9a58aeada7b123576";
    }

    public static class TowerDefence_4_Cannon
    {
        public static readonly UnitPropertyKey health = "1b80d6e3406e4d9a86a5907542865eab";
        public static readonly UnitPropertyKey damage = "19f9c3e376cf4b25a361cf49da48c04b";
        public static readonly UnitPropertyKey range = "99200fb9d9b7422c8ca8da4f46f9d2ad";
    }

    public static class TowerDefence_5_Fire
    {
        public static readonly UnitPropertyKey health = "4963411331c34c628e026cfb0819c347";
        public static readonly UnitPropertyKey damage = "e932bba4b5dd4a2482038d4cc010a647";
        public static readonly UnitPropertyKey range = "c98cd426d7914e8abf0825c8c4f3c63e";
    }

    public static class TowerDefence_6_Ice
    {
        public static readonly UnitPropertyKey health = "9a9fc1c0e8f2451a91bb9105b084f735";
        public static readonly UnitPropertyKey damage = "ed0152a7b7574c429b7c80930a090ea6";
        public static readonly UnitPropertyKey range = "a93feb9a5a2a4971a534aaf142b29c96";
    }

    public static class TowerDefence_7_Beam
    {
        public static readonly UnitPropertyKey health = "d98a7c72c5294a95914cfbe656a2b6dc";
        public static readonly UnitPropertyKey damage = "777c26f9a0fa4363a6f4635a84c6ce1c";
        public static readonly UnitPropertyKey range = "02c6e51763bc438f852a64dd21f7773a";
    }

    public static class TowerDefence_10_PowerfulArcher
    {
        public static readonly UnitPropertyKey damage = "b7edf23718cc4391b40fa86148876f4a";
        public static readonly UnitPropertyKey health = "f20ef6818fc44ffab5dc3a89306ba2cf";
        public static readonly UnitPropertyKey range = "a206eb55d0994964b141933cca5f77ab";
    }

    public static class TowerDefence_9_FountainOfLive
    {
        public static readonly UnitPropertyKey health = "0b31a04b37374b78a3069d549df45f27";
        public static readonly UnitPropertyKey range = "683f9db931fb44cb88e2ebff90dcf49c";
    }

    public static class TowerDefence_8_MagicSphere
    {
        public static readonly UnitPropertyKey physicalArmor = "2e3327cae55240a99c3c1ab5f0d15d4c";
        public static readonly UnitPropertyKey health = "229499cdf8cc4b708ccc87d4d5a6009c";
        public static readonly UnitPropertyKey magicalArmor = "8cbfef55bd22471ca2460ce527ef8149";
    }

    public static class HeroKnightSummon
    {
        public static readonly UnitPropertyKey health = "35fe8cc5e8b54bd98c00e49f868b2ae1";
        public static readonly UnitPropertyKey damage = "20994eae883d4adb9d025085fa87d47d";
    }

    public static class TowerDefence_11_ProtectiveTower
    {
        public static readonly UnitPropertyKey health = "4d0115f3d0314fb9b8cb830db53f7382";
    }
}

abstract class KeyConverter<T>(Func<string, T> parse) : JsonConverter<T>
    where T : BaseKey
{
    public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        parse(reader.GetString() ?? "");

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString());
}

sealed class UnitPropertyKeyConverter() : KeyConverter<UnitPropertyKey>(UnitPropertyKey.Parse);

sealed class UnitPropertyCategoryKeyConverter() : KeyConverter<UnitPropertyCategoryKey>(UnitPropertyCategoryKey.Parse);
