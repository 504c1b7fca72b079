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
                // the first makes all that the others look at; each tells what it finds before a broken file stops the next
                Func<DataSet, IEnumerable<Fault>>[] finders =
                [
                    made => made.Faults(),
                    ConfigsProvider.Doubles,
                    UnusedKinds.Find,
                    LostOverrides.Find,
                    BonusCheck.Find,
                    PerksCheck.Find,
                    VersusCheck.Find,
                    BadgesCheck.Find,
                ];
                foreach (var find in finders)
                foreach (var fault in find(data))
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

    /// <summary>Pictures and templates that files name and nobody has made.</summary>
    static void FindLostNames(Action<Fault> report)
    {
        // what the effects name is told by the check of the views
        var files = Assets.List("config", ".json").Where(file => !file.Key.StartsWith("config/effects/"));
        foreach (var file in files.Concat(Assets.List("blueprints", ".json")))
        foreach (var (index, line) in file.Text.Split('\n').Index().Where(line => !IsComment(line.Item)))
        foreach (Match name in AssetName().Matches(line))
            if (!IsThere(name.Groups["file"].Value, name.Groups["part"].Value))
                report(new(file.Name, index + 1, $"there is no {name.Value}"));
    }

    static bool IsComment(string line) => line.TrimStart().StartsWith("//", StringComparison.Ordinal);

    static bool IsThere(string file, string part) =>
        Assets.Exists(file) && (part.Length == 0 || Assets.Load<Atlas>(file)?.Names.Contains(part) == true);

    /// <summary>A name with a place, such as {name}, is none yet.</summary>
    [GeneratedRegex("\"(?<file>(?:art|ui|views)/[^\"#{]+)(?:#(?<part>[^\"{]+))?\"")]
    private static partial Regex AssetName();
}
