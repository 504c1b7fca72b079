/*
 * Draws the previews of an offer's rewards, one component for each kind. OfferRewardFactory asks
 * its templates through Shows which of them fits a reward, copies that one and calls Init on the
 * copy with the same reward. The kinds built on CardOfferRewardController pass the reward to a
 * GameRewardView, and two of them add an info button that opens an alert through the router. A
 * category upgrade has no card of its own: it copies a stat card for each property that it finds.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.UI.Shared;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Offers;

/// <summary>The preview of one reward of an offer. It is made for that reward, and never shows another.</summary>
public abstract class BaseOfferRewardController : Component
{
    protected static IRouter Router => DI.Need<IRouter>();

    /// <summary>
    /// Asked of the templates themselves, before a copy exists, so the answer has to come from the
    /// reward alone and not from anything that Init sets up.
    /// </summary>
    public abstract bool Shows(BaseReward reward);

    public abstract void Init(BaseReward reward);

    protected static UnitPropertyView? ViewOf(UnitPropertyKey property) =>
        DI.Need<IConfigsProvider>().GetConfig<UnitPropertiesConfig>().Needed().GetProperty(property);

    protected void ExplainOnClick(UIButton button, UnitPropertyKey property) =>
        Own(
            button.OnClick.Subscribe(_ =>
                Router.GoTo(
                    RoutKeys.Alerts.unitPropertyAlert,
                    routArgs: (
                        RoutArgKeys.Alerts.UnitPropertyAlert.unitPropertyKey,
                        new UnitPropertyAlertData([(property, 1)])
                    )
                )
            )
        );
}

/// <summary>A reward on the card that it has everywhere.</summary>
public abstract class CardOfferRewardController<T> : BaseOfferRewardController
    where T : BaseReward
{
    protected readonly GameRewardView reward = null!;

    public sealed override bool Shows(BaseReward reward) => reward is T;

    /// <summary>
    /// The cast throws for a reward of another kind, so Shows must have said yes to this one first.
    /// </summary>
    public sealed override void Init(BaseReward reward) => Show((T)reward);

    protected virtual void Show(T own) => reward.Show(own);
}

public sealed class CurrencyOfferRewardController : CardOfferRewardController<CurrencyReward>;

public sealed class ChestOfferRewardController : CardOfferRewardController<ChestReward>;

public sealed class HeroOfferRewardController : CardOfferRewardController<HeroReward>
{
    readonly UIButton infoButton = null!;

    protected override void Show(HeroReward own)
    {
        base.Show(own);
        Own(infoButton.OnClick.Subscribe(_ => OpenHeroAlert(own.HeroKey)));
    }

    static void OpenHeroAlert(string heroKey) =>
        Router.GoTo(
            RoutKeys.Alerts.heroStatAlert,
            routArgs: (RoutArgKeys.Alerts.HeroStatAlert.heroStatData, new HeroStatAlertData(heroKey))
        );
}

public sealed class PropertyUpgradeOfferRewardController : CardOfferRewardController<PropertyUpgradeReward>
{
    readonly UIButton infoButton = null!;

    protected override void Show(PropertyUpgradeReward own)
    {
        var property = UnitPropertyKey.Parse(own.PropertyId);
        // Takes the place of the base call: the look keeps all that it has from the reward, but
        // its icon is that of the property. If ViewOf finds no view the icon is null, and not the
        // reward's own.
        reward.Show(RewardLook.Of(own) with { Icon = ViewOf(property)?.Icon });
        ExplainOnClick(infoButton, property);
    }
}

/// <summary>A card for each property of the group that its category opens next.</summary>
public sealed class CategoryUpgradeOfferRewardController : BaseOfferRewardController
{
    readonly Node statTemplate = null!;

    public override bool Shows(BaseReward reward) => reward is CategoryUpgradeReward;

    public override void Init(BaseReward reward)
    {
        var key = ((CategoryUpgradeReward)reward).CategoryId;
        var categories = DI.Need<MetaUpgradeManager>().State.CategoriesInfo;
        var opens = VNGC.Localization.Get("OFFERS_NEW_PROPERTY");
        // The level serves as an index into Groups: a category at level 2 shows the properties of
        // Groups[3]. Past the last group ElementAtOrDefault gives null, the loop runs over an
        // empty list and no card is made.
        var next = categories.GetCategory(key).Needed().Level + 1;
        foreach (var property in categories.GetPropertyCategory(key)?.Groups.ElementAtOrDefault(next)?.Properties ?? [])
        {
            var stat = statTemplate.Copy(Node).Need<CategoryUpgradeStatController>();
            // The same localized text stands on each card where an amount would be.
            stat.Show(RewardLook.Of(reward) with { Icon = ViewOf(property)?.Icon, Amount = opens });
            ExplainOnClick(stat.Button, property);
        }
    }
}

public sealed class CategoryUpgradeStatController : Component
{
    readonly GameRewardView reward = null!;
    readonly UIButton infoButton = null!;

    public UIButton Button => infoButton;

    public void Show(RewardLook look) => reward.Show(look);
}
