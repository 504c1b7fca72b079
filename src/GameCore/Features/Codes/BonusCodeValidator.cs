/*
 * Sorts a text into link, code or neither by the regex patterns and promo codes of its config, and
 * pulls the code out of a link.
 */
using System.Text.RegularExpressions;

namespace Vendral.GameCore.Features.Codes;

/// <summary>Tells by its shape whether a text is worth asking the backend about.</summary>
public sealed class BonusCodeValidator(BonusCodePatternsConfig config)
{
    public enum DataValidationType
    {
        None = 0,
        Link = 1,
        Code = 2,
    }

    /// <summary>
    /// Links are tried first, so a text that fits both kinds of pattern counts as a Link.
    /// </summary>
    public DataValidationType ValidateCodeOrLink(string text) =>
        CheckUrlValid(text) ? DataValidationType.Link
        : CheckCodeValid(text) ? DataValidationType.Code
        : DataValidationType.None;

    public bool CheckUrlValid(string url) => Matches(url, config.BonusLinkPatterns);

    /// <summary>
    /// Listed promo codes match in any case; the patterns are as strict about case as they are
    /// written.
    /// </summary>
    public bool CheckCodeValid(string code) =>
        code.Length > 0 && config.PromoCodes.Contains(code, StringComparer.OrdinalIgnoreCase)
        || Matches(code, config.BonusCodePatterns);

    /// <summary>
    /// A pattern that fails, or has no such group, yields "" and is passed over. With the pattern
    /// "code=(?&lt;code&gt;\w+)", "x?code=AB12" gives "AB12"; a plain "AB12" gives null.
    /// </summary>
    public string? ParseCodeFromLink(string link) =>
        config
            .BonusLinkPatterns.Select(pattern => Regex.Match(link, pattern).Groups[config.CodeKey].Value)
            .FirstOrDefault(code => code.Length > 0);

    static bool Matches(string text, string[] patterns) =>
        text.Length > 0 && patterns.Any(pattern => Regex.IsMatch(text, pattern));
}

public sealed class BonusCodePatternsConfig
{
    /// <summary>The group of a link's pattern that holds the code.</summary>
    public string CodeKey { get; init; } = "code";
    public string[] BonusLinkPatterns { get; init; } = [];
    public string[] BonusCodePatterns { get; init; } = [];

    /// <summary>Codes that fit no pattern.</summary>
    public string[] PromoCodes { get; init; } = [];
}
