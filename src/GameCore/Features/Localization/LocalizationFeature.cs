using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Localization;

/// <summary>All texts that the player reads, in the player's language.</summary>
public sealed class LocalizationFeature : SaveableFeature<LocalizationState>
{
    readonly LocalizationFeatureConfig config;
    readonly Localizator? localizator;

    public LocalizationFeature(LocalizationFeatureConfig? config)
        : base(FeatureDependencyType.Localization, "localization", "Localization Feature")
    {
        this.config = config ?? new();
        localizator = this.config.Localizator;
        localizator?.OnLocalizeEvent += () =>
        {
            LearnHabits();
            Labels.Changed?.Invoke();
        };
    }

    /// <summary>Texts have to be looked up again: the language changed.</summary>
    public static event Block OnLocalizeEvent
    {
        add => Labels.Changed += value;
        remove => Labels.Changed -= value;
    }

    public override FeatureDependencyType[] DependencyMask =>
        [FeatureDependencyType.TRZA, FeatureDependencyType.TRZAFiles];

    /// <summary>The settings offer a choice of languages.</summary>
    public bool EnableLanguageSelection { get; set; }

    /// <summary>Countries whose players are asked for their language before the first game.</summary>
    public string[] OnStartSelectionRegions { get; set; } = [];

    /// <summary>The player was asked.</summary>
    public bool ChangeLanguageWasShowed
    {
        get => State.ChangeLanguageWasShowed;
        set => State.ChangeLanguageWasShowed = value;
    }

    public LanguagesContainer LanguagesContainer => config.LanguagesContainer;

    public string CurrentLanguageCode
    {
        get => localizator?.CurrentLanguageCode ?? "";
        set => localizator?.CurrentLanguageCode = value;
    }

    static Followers Labels => Context.Current.Part<Followers>();

    protected override void Connect(FeaturesInitOptions initOptions, IFeatureStorage featureStorage)
    {
        Logger.Log(LogTag, "Localization Init: Start");
        if (config.FixCurrentLanguageOnStartup)
            localizator?.FixCurrentLanguage();
        LearnHabits();
        var parameters = featureStorage.LoadParams<Parameters>(config.ParamsFileName);
        EnableLanguageSelection = parameters.EnableLanguageButtonInSettings;
        OnStartSelectionRegions = parameters.RegionsWhereShowChangeLocalizationOnStart;
        if (parameters.UpdateOnStartup)
            localizator?.UpdateLanguages(
                new(
                    featureStorage.Need<TRZAFilesFeature>().GetFileFromTRZA,
                    parameters.UpdateFrequency,
                    parameters.ForceUpdate
                )
            );
        Logger.Log(LogTag, "Localization Init: End");
    }

    /// <summary>The text, or the key itself where there is none.</summary>
    public string Get(string key, Modificator modificator = Modificator.DontModify, string? language = null) =>
        Get(key, [], modificator, language);

    /// <summary>The text in the plural form for a number, which stands in place of {0}.</summary>
    public string Get(
        string key,
        long count0,
        Modificator modificator = Modificator.DontModify,
        string? language = null
    ) => Get(key, [count0.ToString()], modificator, language);

    /// <inheritdoc cref="Localizator.Get"/>
    public string Get(
        string key,
        string[] data,
        Modificator modificator = Modificator.DontModify,
        string? language = null
    ) => localizator?.Get(key, modificator, language, data) ?? key;

    /// <summary>The language in its own words, like "Deutsch".</summary>
    public string GetLanguageName(string code) =>
        Get($"LANGUAGE_{LanguagesContainer.GetLanguageCode(code).ToUpperInvariant()}");

    public bool HasTranslation(string key) => localizator?.HasTranslation(key) ?? false;

    public string? AvailableSystemLanguage() => localizator?.AvailableSystemLanguage();

    public string? GetApplicationName(string? language = null) => localizator?.GetApplicationName(language);

    public IReadOnlyList<string> GetActiveLanguageCodeList() => localizator?.GetActiveLanguageCodeList() ?? [];

    /// <summary>Whether the player is to choose a language before the game begins.</summary>
    public bool IsChangeLanguageRequiredOnStartup(string? locale) =>
        !ChangeLanguageWasShowed && OnStartSelectionRegions.Contains(locale);

    /// <summary>Before anybody writes a number into a text, or breaks one into lines.</summary>
    void LearnHabits()
    {
        AmountUtils.SetupMultipliersFromString(Get("MULTIPLIERS"));
        AmountUtils.SetupNumbersFromString(Get("NUMBERS"));
        Context.Current.Part<LineBreaks>().Tie(Get("WORDS_TIED_TO_THE_NEXT").Split('|'));
    }

    internal sealed record Parameters
    {
        public bool EnableLanguageButtonInSettings { get; init; }
        public string[] RegionsWhereShowChangeLocalizationOnStart { get; init; } = [];
        public bool UpdateOnStartup { get; init; }
        public bool ForceUpdate { get; init; }
        public UpdateFrequency UpdateFrequency { get; init; } = UpdateFrequency.Daily;
    }

    sealed class Followers
    {
        public Block? Changed;
    }
}

public sealed class LocalizationState
{
    [JsonPropertyName("change_language_was_showed")]
    public bool ChangeLanguageWasShowed { get; set; }
}

[Kind]
public sealed class LocalizationFeatureConfig : AlwaysOnFeatureConfig
{
    /// <summary>Leaves a language that the game no longer speaks.</summary>
    public bool FixCurrentLanguageOnStartup { get; init; } = true;

    public string ParamsFileName { get; init; } = "localization_defaults.json";

    public Localizator? Localizator { get; init; } = new StringTableLocalizator();

    public LanguagesContainer LanguagesContainer { get; init; } = new();

    public override IEnumerable<ParamsFile> ParamsFiles =>
        [ParamsFile.Of<LocalizationFeature.Parameters>(ParamsFileName)];

    public override Feature CreateFeature(IAppEvents appEvents) => new LocalizationFeature(this);
}

/// <summary>The languages on offer, and what else may stand for each.</summary>
public sealed class LanguagesContainer
{
    readonly FlagConfigData[] languages = [];

    public IReadOnlyList<FlagConfigData> Flags => languages;

    /// <summary>The game's own code for a language or one of its regions; an unknown one in small letters.</summary>
    public string GetLanguageCode(string code)
    {
        code = code.ToLowerInvariant();
        return Array.Find(languages, l => l.LanguageCode == code || l.AssociationCodes.Contains(code))?.LanguageCode
            ?? code;
    }
}

public sealed class FlagConfigData
{
    readonly string languageCode = "";
    readonly string[] associationCodes = [];
    readonly AddressableSprite flag = new("");

    public string LanguageCode => languageCode;
    public AddressableSprite Flag => flag;

    /// <summary>Other codes that mean this language, in small letters.</summary>
    public IReadOnlyList<string> AssociationCodes => associationCodes;
}
