using System.Text.RegularExpressions;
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
public static partial class GameChecks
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
        Check.Add("names", FindLostNames);
        Check.Add(
            "data",
            report =>
            {
                var data = new DataSet("config", "blueprints");
                var faults = data.Faults()
                    .Concat(ConfigsProvider.Doubles(data))
                    .Concat(UnusedKinds.Find(data))
                    .Concat(LostOverrides.Find(data));
                faults = faults
                    .Concat(BonusCheck.Find(data))
                    .Concat(PerksCheck.Find(data))
                    .Concat(VersusCheck.Find(data))
                    .Concat(BadgesCheck.Find(data));
                foreach (var fault in faults)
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

    /// <summary>A picture or a template that settings name and nobody has made: in the game something would merely be missing.</summary>
    static void FindLostNames(Action<Fault> report)
    {
        foreach (var file in Assets.List("config", ".json"))
        foreach (var (index, line) in file.Text.Split('\n').Index())
        foreach (Match name in AssetName().Matches(line))
            if (!IsThere(name.Groups["file"].Value, name.Groups["part"].Value))
                report(new(file.Name, index + 1, $"there is no {name.Value}"));
    }

    static bool IsThere(string file, string part) =>
        Assets.Exists(file) && (part.Length == 0 || Assets.Load<Atlas>(file)?.Names.Contains(part) == true);

    [GeneratedRegex("\"(?<file>(?:art|ui|views)/[^\"#{]+)(?:#(?<part>[^\"]+))?\"")]
    private static partial Regex AssetName();
}
