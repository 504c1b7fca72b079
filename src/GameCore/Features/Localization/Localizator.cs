using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Localization;

/// <summary>The letters in which a text is shown.</summary>
public enum Modificator
{
    DontModify,
    ToUpper,
    ToLower,
    ToUpperFirst,
    ToTitle,
}

/// <summary>Where texts come from, and which language the player reads.</summary>
public abstract class Localizator
{
    /// <summary>Texts have to be looked up again.</summary>
    public abstract event Block? OnLocalizeEvent;

    /// <summary>Kept between launches.</summary>
    public abstract string CurrentLanguageCode { get; set; }

    /// <summary>Takes the texts that the backend has sent in place of the shipped ones.</summary>
    public abstract void UpdateLanguages(TextUpdate update);

    /// <summary>The computer's language, or the first one where the game does not speak it.</summary>
    public abstract string AvailableSystemLanguage();

    /// <param name="language">For this text only; without one the current language.</param>
    /// <param name="parameters">Stand in place of {0}, {1}, …; the first one decides the plural form.</param>
    public abstract string Get(
        string key,
        Modificator modificator = Modificator.DontModify,
        string? language = null,
        params string[] parameters
    );

    public abstract string GetApplicationName(string? language = null);

    public abstract bool HasTranslation(string key);

    /// <summary>Leaves a language that the game no longer speaks.</summary>
    public abstract void FixCurrentLanguage();

    public abstract IReadOnlyList<string> GetActiveLanguageCodeList();
}
