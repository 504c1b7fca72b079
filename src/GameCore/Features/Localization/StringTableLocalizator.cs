using System.Globalization;
using System.Text.RegularExpressions;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Localization;

/// <summary>Takes the texts from the shipped tables and keeps the language in the settings of this computer.</summary>
public sealed partial class StringTableLocalizator : Localizator
{
    const string LanguagePref = "language";
    const string ApplicationNameKey = "APPLICATION_NAME";

    public override event Block? OnLocalizeEvent;

    public override string CurrentLanguageCode
    {
        get => Prefs.Get(LanguagePref, "") is { Length: > 0 } chosen ? chosen : AvailableSystemLanguage();
        set
        {
            Prefs.Set(LanguagePref, value);
            Prefs.Save();
            OnLocalizeEvent?.Invoke();
        }
    }

    static StringTables Tables => Context.Current.Part<StringTables>();

    public override void UpdateLanguages(TextUpdate update)
    {
        foreach (var language in Tables.Languages)
            if (update.Refresh(language) is { } texts)
                Tables.Replace(language, texts);
        OnLocalizeEvent?.Invoke();
    }

    public override string AvailableSystemLanguage() =>
        Tables.Languages.Contains(Device.Language) ? Device.Language : Tables.Languages.FirstOrDefault("");

    public override string Get(
        string key,
        Modificator modificator = Modificator.DontModify,
        string? language = null,
        params string[] parameters
    )
    {
        var text = Tables.Find(key, language ?? CurrentLanguageCode, parameters.FirstOrDefault()) ?? key;
        // in one go, since a player's name may look like the next place
        text = Place().Replace(text, p => parameters.ElementAtOrDefault(int.Parse(p.ValueSpan[1..^1])) ?? p.Value);
        return modificator switch
        {
            Modificator.ToUpper => text.ToUpperInvariant(),
            Modificator.ToLower => text.ToLowerInvariant(),
            Modificator.ToUpperFirst when text.Length > 0 => char.ToUpperInvariant(text[0]) + text[1..],
            Modificator.ToTitle => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(text),
            _ => text,
        };
    }

    public override string GetApplicationName(string? language = null) =>
        Get(ApplicationNameKey, language: string.IsNullOrEmpty(language) ? null : language);

    public override bool HasTranslation(string key) => Tables.Find(key, CurrentLanguageCode) != null;

    public override void FixCurrentLanguage()
    {
        if (!Tables.Languages.Contains(CurrentLanguageCode))
            CurrentLanguageCode = AvailableSystemLanguage();
    }

    public override IReadOnlyList<string> GetActiveLanguageCodeList() => Tables.Languages;

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Place();
}
