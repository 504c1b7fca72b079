/*
 * Turns the values of a bonus code into steps that can be carried out later. Each adapter owns one
 * key; its Read gives CodeStep objects, whose Apply makes the change and whose Shown is added to
 * what the player is told. CodesManager enumerates the steps of all parts before it applies the
 * first, so a FormatException thrown while reading stops the code before anything has changed.
 * Work that changes something therefore has to stay inside Apply.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Labs;
using Vendral.Game.Meta.Shop;
using Vendral.Game.Meta.Upgrades;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Codes;
using Vendral.GameCore.Features.DebugMode;

namespace Vendral.Game.Meta.Codes;

/// <summary>Understands one key of a code.</summary>
abstract class CodeAdapter(string key)
{
    public string Key => key;

    public virtual bool RequiresRestart(JsonNode value) => false;

    /// <summary>Says what is to be done, and changes nothing.</summary>
    /// <exception cref="FormatException">The value makes no sense.</exception>
    public abstract IEnumerable<CodeStep> Read(JsonNode value);

    protected FormatException Nonsense() => new($"A code's \"{key}\" cannot be understood.");

    protected int Number(JsonNode? value) => value.AsInt() ?? throw Nonsense();

    protected bool Switch(JsonNode value) => value.AsBool() ?? throw Nonsense();

    /// <summary>
    /// A missing list counts as empty, so a currency code may carry only "add" or only "replace";
    /// anything else that is not an array is refused.
    /// </summary>
    protected JsonArray List(JsonNode? value) => value == null ? [] : value as JsonArray ?? throw Nonsense();

    /// <summary>
    /// Runs only when enumerated: an entry without a usable id or level throws at that moment, not
    /// when Levels is called.
    /// </summary>
    protected IEnumerable<(string Id, int Level)> Levels(JsonNode value) =>
        List(value).Select(entry => (entry.Get("id").Scalar() ?? throw Nonsense(), Number(entry.Get("level"))));
}

/// <param name="Shown">What the player is told of it.</param>
sealed record CodeStep(Action Apply, BonusData Shown = default);

sealed class CurrencyCodeAdapter() : CodeAdapter("currency")
{
    readonly ShoppingManager wallet = DI.Need<ShoppingManager>();

    public override IEnumerable<CodeStep> Read(JsonNode value) =>
        [
            .. List(value.Get("add")).Select(entry => Step(entry, (type, amount) => wallet.AddCurrency(type, amount))),
            .. List(value.Get("replace")).Select(entry => Step(entry, wallet.ReplaceCurrency)),
        ];

    CodeStep Step(JsonNode? entry, Action<CurrencyType, PDouble> change)
    {
        var type = entry.Kind<CurrencyType>("id");
        // NumberStyles.None takes digits alone: "250" gives 250, while "-5", "1.5" and "1 000" are
        // refused, as is a number beyond the range of long.
        var isWhole = long.TryParse(
            entry.Text("value"),
            NumberStyles.None,
            CultureInfo.InvariantCulture,
            out var amount
        );
        if (!isWhole || !wallet.HasCurrency(type))
            throw Nonsense();
        // The message names the currency by its number, and shows a replaced amount just like an
        // added one.
        return new(() => change(type, amount), new(0, $"{type:d}", amount, hasOtherStuff: true));
    }
}

sealed class DebugCodeAdapter() : CodeAdapter("debug_mode")
{
    public override IEnumerable<CodeStep> Read(JsonNode value)
    {
        var isOn = Switch(value);
        var feature = VNGC.Features.Need<DebugModeFeature>();
        return
        [
            new(() => DI.Need<MainConfig>().DebugMode = isOn),
            new(isOn ? feature.ActivateDebugMode : feature.DeactivateDebugMode),
        ];
    }
}

sealed class LocationCodeAdapter(StorylineState storyline) : CodeAdapter("location")
{
    public override IEnumerable<CodeStep> Read(JsonNode value)
    {
        var location = Number(value);
        return [new(() => storyline.SetPassedLocation(location, isCode: true))];
    }
}

sealed class TutorialCodeAdapter(TutorialState tutorial) : CodeAdapter("skip_tutorial")
{
    /// <summary>
    /// Only true asks for a restart; a value that is no boolean gives false here and is left for
    /// Read to refuse.
    /// </summary>
    public override bool RequiresRestart(JsonNode value) => value.AsBool() == true;

    public override IEnumerable<CodeStep> Read(JsonNode value)
    {
        var isComplete = Switch(value);
        return [new(() => tutorial.SetComplete(isComplete))];
    }
}

sealed class HeroesCodeAdapter(HeroesState heroes) : CodeAdapter("heroes")
{
    /// <summary>
    /// An unknown hero or a level below 1 is refused, and one bad entry stops the whole code: with
    /// levels 3 and 0, the first hero is not set to 3 either.
    /// </summary>
    public override IEnumerable<CodeStep> Read(JsonNode value) =>
        Levels(value)
            .Select(hero => (Id: CardKeys.Parse(hero.Id), hero.Level))
            .Select(hero =>
                heroes.GetUpgradeData(hero.Id) == null || hero.Level < 1
                    ? throw Nonsense()
                    : new CodeStep(() => heroes.SetHeroLevel(hero.Id, hero.Level))
            );
}

sealed class PropertyCodeAdapter(MetaPropertiesInfo properties) : CodeAdapter("property")
{
    public override bool RequiresRestart(JsonNode value) => true;

    /// <summary>
    /// Unlike an unknown hero, an id that has no property is not refused: the lookup waits for
    /// Apply, and the step then does nothing.
    /// </summary>
    public override IEnumerable<CodeStep> Read(JsonNode value) =>
        Levels(value)
            .Select(one => new CodeStep(() =>
                properties.GetProperty(UnitPropertyKey.Parse(one.Id))?.SetLevel(one.Level)
            ));
}

sealed class CategoryCodeAdapter(PropertiesCategoriesInfo categories) : CodeAdapter("category")
{
    public override bool RequiresRestart(JsonNode value) => true;

    public override IEnumerable<CodeStep> Read(JsonNode value) =>
        Levels(value)
            .Select(one => new CodeStep(() =>
                categories.GetCategory(UnitPropertyCategoryKey.Parse(one.Id))?.SetLevel(one.Level)
            ));
}

sealed class SubscribeCodeAdapter() : CodeAdapter("sub_days")
{
    /// <summary>
    /// 30 days ask for a restart, 0 do not; a value that is no number compares as null and gives
    /// false.
    /// </summary>
    public override bool RequiresRestart(JsonNode value) => value.AsInt() > 0;

    public override IEnumerable<CodeStep> Read(JsonNode value)
    {
        var days = Number(value);
        return [new(() => DI.Need<ShoppingManager>().GiveSubscription(days))];
    }
}

/// <summary>Opens the laboratory, also for a lab that does not exist. Its level counts from 0.</summary>
sealed class LabCodeAdapter(MetaLabPropertiesInfo labs) : CodeAdapter("lab_property")
{
    public override bool RequiresRestart(JsonNode value) =>
        labs.GetProperty(LabPropertyKey.Parse(value.Text("id"))) != null;

    public override IEnumerable<CodeStep> Read(JsonNode value)
    {
        // The level is demanded even when the id names no lab, so a code that only opens the
        // laboratory needs one too.
        var (lab, level) = (labs.GetProperty(LabPropertyKey.Parse(value.Text("id"))), Number(value.Get("level")));
        return
        [
            new(() =>
            {
                labs.MainLab.SetOpenLabState(true);
                lab?.SetLevelGlobalUpgrade(level);
                // Comes last, once the open state and the level are set; the world is fetched only
                // now, as the step runs.
                labs.CreateEntitiesCache(DI.Need<IGameController>().World);
            }),
        ];
    }
}
