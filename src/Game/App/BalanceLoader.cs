using System.Text.Json.Nodes;
using Vendral.Game.Checks;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Offers;
using Vendral.GameCore.Features.SplitTesting;

namespace Vendral.Game.App;

/// <summary>Brings the balance into the game: as shipped or sent, and as the trials change it that the player is in.</summary>
static class BalanceLoader
{
    /// <summary>The models by their types. The files are read at once, each on a thread of its own.</summary>
    public static async Task<IEnumerable<(Type, object)>> Load(IFeatureStorage features)
    {
        var files = features.Need<TRZAFilesFeature>();
        var texts = BalanceFile.All.ToDictionary(SentName, file => files.TextByName(SentName(file)));
        if (features.SplitTesting() is { HasExperiments: true } trials)
            await ApplyPatches(texts, trials, features.Offers());
        return await Task.WhenAll(
            BalanceFile.All.Select(file => Background.Run(() => (file.Model, file.Parse(texts[SentName(file)]))))
        );
    }

    /// <summary>The main one goes by its bare name among the files that a server sends.</summary>
    static string SentName(BalanceFile file) => IsMain(file) ? file.Name : $"{file.Name}.json";

    static bool IsMain(BalanceFile file) => file.Model == typeof(MainConfig);

    static async Task ApplyPatches(Dictionary<string, string> texts, SplitTestingFeature trials, OffersFeature? offers)
    {
        // the check would add the patches by itself, all or none
        texts["split_testing.json"] = "";
        // no trial changes the main one
        foreach (var file in BalanceFile.All.Where(file => !IsMain(file)))
            if (trials.GetPatch($"{file.Name}_patch") is { } patch)
                await TryPatch(texts, SentName(file), patch);
        if (offers == null || trials.GetPatch("offers_patch") is not { } offersPatch)
            return;
        texts[OffersFeatureConfig.DefaultFileName] = offers.TextConfig;
        if (await TryPatch(texts, OffersFeatureConfig.DefaultFileName, offersPatch))
            offers.ApplyConfigurationPatch(offersPatch.ToJsonString());
    }

    /// <summary>A patch that does not fit, or with which the files would not pass the door, changes nothing.</summary>
    static async Task<bool> TryPatch(Dictionary<string, string> texts, string name, JsonNode patch)
    {
        var whole = texts[name];
        if (!Json.TryParse(whole, out var document))
            return false;
        var patched = JsonPatcher.ApplyTo(document, patch);
        if (!patched.IsSuccess)
            return Refuse(patched.Message);
        texts[name] = patched.StringResult;
        try
        {
            await BalanceCheck.CheckDownloaded(texts);
            return true;
        }
        catch (ContentException e)
        {
            texts[name] = whole;
            return Refuse(e.Message);
        }

        bool Refuse(string? why)
        {
            DebugUtils.Warning(nameof(BalanceLoader), $"The patch of {name} is left out: {why}");
            return false;
        }
    }
}
