using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.Game.Quests;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Shell;

namespace Vendral.Game.Checks;

/// <summary>All that looks over the content for its authors. Whoever reads something new adds its checker here.</summary>
public static class GameChecks
{
    /// <summary>Look over the files of parameters that sell or give something.</summary>
    internal static readonly Action<GoodsCheck>[] Sellers =
    [
        PassesCheck.Run,
        OffersCheck.Sell,
        EventsCheck.Run,
        ProgrammeCheck.Run,
        NewsCheck.Run,
    ];

    public static void Add()
    {
        BalanceCheck.Add(Sellers);
        Check.Add("features", FeaturesCheck.Run);
        Check.Add("screens", ScreensCheck.Run);
        Check.Add("views", ViewsCheck.Run);
        Check.Add("offers", OffersCheck.Run);
        Check.Add("programme", ProgrammeCheck.FindPictures);
        Check.Add("quests", FindQuestTexts);
        Check.Add("units", UnitCheck.Run);
        Check.Add(
            "data",
            report =>
            {
                var data = new DataSet("config", "blueprints");
                var faults = data.Faults()
                    .Concat(ConfigsProvider.Doubles(data))
                    .Concat(UnusedKinds.Find(data))
                    .Concat(LostOverrides.Find(data));
                foreach (var fault in faults.Concat(BonusCheck.Find(data)).Concat(PerksCheck.Find(data)))
                    report(fault);
            }
        );
    }

    /// <summary>What one language has and the other lacks is told by the check of the texts.</summary>
    static void FindQuestTexts(Action<Fault> report)
    {
        foreach (var kind in QuestKindAttribute.All.Where(kind => !VNGC.Localization.HasTranslation(kind.TextKey)))
            report(new("texts", 0, $"there is no text \"{kind.TextKey}\" for quests of the kind {kind.Type}"));
    }
}
