namespace Vendral.Clans.Versus;

/// <summary>How the versus event looks.</summary>
[Kind]
public sealed class VersusEventViewConfig
{
    /// <summary>The template of the map, with a <see cref="VersusEventMapController"/> at its root.</summary>
    public string MapController { get; init; } = "";

    /// <summary>What newcomers are told, in this order.</summary>
    public IReadOnlyList<VersusEventTutorialViewElementConfig> TutorialElements { get; init; } = [];

    /// <summary>Of a point that is left alone for a while.</summary>
    public VersusEventMapRibbonElement DefaultRibbon { get; init; } = new();

    /// <summary>Of the others, by the stars that a win gives there.</summary>
    public IReadOnlyList<VersusEventMapRibbonElement> Ribbons { get; init; } = [];
    public IReadOnlyList<VersusEventClanColorsElement> ClanColors { get; init; } = [];

    /// <summary>The pictures of the chests, from that of the first place on.</summary>
    public IReadOnlyList<AddressableSprite> Chests { get; init; } = [];

    /// <summary>What lies behind them.</summary>
    public VersusEventBackgroundsConfig BackgroundsConfig { get; init; } = new();

    /// <summary>What stands on a point, with a <see cref="VersusEventPointViewController"/> at its root.</summary>
    public IReadOnlyDictionary<string, string> PointObjectsConfig { get; init; } = new Dictionary<string, string>();

    /// <summary>What slides in beside a point, with a <see cref="VersusEventAttackSubMenuController"/> at its root.</summary>
    public IReadOnlyDictionary<string, string> SubMenuConfig { get; init; } = new Dictionary<string, string>();

    /// <summary>One thing in a chest, with a <see cref="VersusEventBaseAwardObject"/> at its root.</summary>
    public IReadOnlyDictionary<string, string> AwardsConfig { get; init; } = new Dictionary<string, string>();

    /// <summary>Seconds between two looks at the server.</summary>
    public float UpdateInfoDelay { get; init; }

    public static VersusEventViewConfig Current => Context.Current.Part<Shelf>().Config;

    public VersusEventMapRibbonElement RibbonOf(int difficulty) =>
        Ribbons.FirstOrDefault(ribbon => ribbon.Difficulty == difficulty) ?? DefaultRibbon;

    /// <param name="id">1 for the player's clan, the others from 2.</param>
    public Colour ColourOf(int id) => ClanColors.FirstOrDefault(clan => clan.Id == id)?.MainColor ?? Colour.White;

    public AddressableSprite? ChestOf(int place) => Chests.ElementAtOrDefault(place - 1);

    sealed class Shelf
    {
        public readonly VersusEventViewConfig Config = new DataSet("config").Get<VersusEventViewConfig>().Needed();
    }
}

static class TemplatesByType
{
    public static T Build<T>(this IReadOnlyDictionary<string, string> templates, string type, Node parent)
        where T : Component =>
        Templates.Build<T>(
            templates.GetValueOrDefault(type) ?? throw new ArgumentException($"No {typeof(T).Name} is for \"{type}\"."),
            parent
        );
}

public sealed class VersusEventBackgroundsConfig
{
    public AddressableSprite? ChestsBackground { get; init; }
    public AddressableSprite? ChestBackground { get; init; }
}

public sealed class VersusEventTutorialViewElementConfig
{
    public AddressableSprite? Icon { get; init; }
    public LocalizeKey HeaderLocalizationKey { get; init; } = new();
    public LocalizeKey DescriptionLocalizationKey { get; init; } = new();
}

public sealed class VersusEventMapRibbonElement
{
    public int Difficulty { get; init; }
    public Colour MainColor { get; init; }
    public Colour DecorColor { get; init; }
}

public sealed class VersusEventClanColorsElement
{
    public int Id { get; init; }
    public Colour MainColor { get; init; }
}
