/*
 * Lists the factors of one enemy, a row for each, without those named in the exclusion list.
 * SetEnemy takes them from the units' factor config and fills the content from a template; each
 * row then finds its own icon and name in the properties config.
 */
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Collections.Enemies;

/// <summary>An enemy's strengths and weaknesses in words: his numbers change from wave to wave.</summary>
public sealed class EnemyStatContainer : Component
{
    /// <summary>
    /// Factors with these keys get no row, though the config holds them.
    /// </summary>
    static readonly UnitPropertyKey[] excludeStats =
    [
        UnitPropertyKeys.damageToShip,
        UnitPropertyKeys.attackSpeed,
        UnitPropertyKeys.goldRewardCoefficient,
    ];

    readonly Node statItemTemplate = null!;
    readonly Node content = null!;

    public void SetEnemy(string enemyKey) =>
        content.Fill(
            UnitsFactorsConfig.Of(enemyKey).Factors.Where(factor => !excludeStats.Contains(factor.Key)),
            statItemTemplate,
            (row, factor) => row.Need<EnemyStatItem>().Init(factor)
        );
}

public sealed class EnemyStatItem : Component
{
    readonly AddressableSpriteView icon = null!;
    readonly Label statName = null!;
    readonly Label title = null!;

    /// <summary>
    /// Two sources meet here: icon and name belong to the property and are the same for every
    /// enemy, while the words of the grade come from this enemy's factor. A key therefore needs an
    /// entry in the properties config too.
    /// </summary>
    public void Init(FactorData factor)
    {
        var properties = DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed();
        var property = properties.GetProperty(factor.Key).Needed();
        icon.SetSprite(property.Icon);
        statName.Localize(property.NameKey);
        title.Localize(factor.DescriptionKey);
    }
}
