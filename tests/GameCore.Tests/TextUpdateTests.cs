/*
 * Sends two versions of a text to the localizator and checks, for each update frequency, whether
 * the second one gets through and whether an unusable entry leaves the shipped text alone.
 */
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Tests;

public sealed class TextUpdateTests
{
    [Theory]
    [InlineData(UpdateFrequency.Daily, .5, "first")]
    [InlineData(UpdateFrequency.Daily, 1.2, "second")]
    [InlineData(UpdateFrequency.Weekly, 7.9, "first")]
    [InlineData(UpdateFrequency.OnlyOnce, 400, "first")]
    [InlineData(UpdateFrequency.Always, 0, "second")]
    public void Sent_texts_replace_the_shipped_ones_as_often_as_allowed(
        UpdateFrequency frequency,
        double days,
        string text
    )
    {
        using var stage = new Stage();
        var texts = new StringTableLocalizator();
        var shipped = texts.Get("VNGC_GDPR_TERMS", language: "en");

        Send("first");
        // Back-dates the first update by the given days: at .5 a daily update is not yet due and
        // "first" stays, at 1.2 it is.
        Prefs.Set("LastGoogleUpdate_en", Device.Clock.GetUtcNow().AddDays(-days).ToString("O"));
        Send("second");

        Assert.Equal(text, texts.Get("VNGC_GDPR_SIGN_UP", language: "en"));
        Assert.Equal(shipped, texts.Get("VNGC_GDPR_TERMS", language: "en"));

        // The terms arrive as an array instead of a string, so the shipped ones must survive.
        void Send(string sent) =>
            texts.UpdateLanguages(
                new(
                    name =>
                        name == "texts_en.json" ? $$"""{"VNGC_GDPR_SIGN_UP":"{{sent}}","VNGC_GDPR_TERMS":[]}""" : null,
                    frequency,
                    false
                )
            );
    }
}
