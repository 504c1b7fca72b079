using System.Text.Json.Nodes;
using Vendral.Game.Checks;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Offers;
using Vendral.GameCore.Features.SplitTesting;

namespace Vendral.Game.App;

/// <summary>
/// What trials change in the balance and the offers of a player who is in them. A patch that does not fit, or with which
/// the files would not pass the door, is left out.
/// </summary>
static class TrialPatches
{
    const string OffersFile = OffersFeatureConfig.DefaultFileName;

    /// <summary>
    /// The check takes its time, so its answer is kept: for which files it was, and whose patches it refused.
    /// </summary>
    const string Verdict = "trial_patches";

    /// <param name="balance">The texts by the names under which a server sends them.</param>
    public static async Task ApplyTo(Dictionary<string, string> balance, IFeatureStorage features)
    {
        if (features.SplitTesting() is not { HasExperiments: true } trials)
            return;
        // no trial changes the main file, which has no ending
        var patches = balance
            .Keys.Where(name => name.EndsWith(".json", StringComparison.Ordinal))
            .Append(OffersFile)
            .Select(name => (Name: name, Json: trials.GetPatch(KeyOf(name))))
            .Where(patch => patch.Json != null)
            .ToList();
        if (patches.Count == 0)
            return;
        var texts = TextsBeside(balance, features.Need<TRZAFilesFeature>());
        var question = Security.GetMD5Hash(
            string.Concat([Device.Version, .. texts.Values, .. patches.Select(patch => $"{patch}")]),
            MD5Format.Lower
        );
        if (Prefs.Get(Verdict, "").Split(' ') is not [var asked, .. var refused] || asked != question)
        {
            refused = await Refuse(texts, patches);
            Prefs.Set(Verdict, string.Join(' ', [question, .. refused]));
        }
        if (refused.Length > 0)
            DebugUtils.Warning(nameof(TrialPatches), $"Left out: {string.Join(", ", refused)}");
        patches.RemoveAll(patch => refused.Contains(patch.Name));
        var patched = Patch(texts, patches);
        foreach (var name in balance.Keys)
            balance[name] = patched[name];
        if (patches.Find(patch => patch.Name == OffersFile).Json is { } offers)
            features.Offers()?.ApplyConfigurationPatch(offers.ToJsonString());
    }

    static string KeyOf(string name) =>
        name == OffersFile ? "offers_patch" : $"{Path.GetFileNameWithoutExtension(name)}_patch";

    /// <summary>The balance has to go with the parameters that are in use.</summary>
    static Dictionary<string, string> TextsBeside(Dictionary<string, string> balance, TRZAFilesFeature files)
    {
        var texts = new Dictionary<string, string>(balance);
        foreach (var name in Assets.List("params", ".json").Select(file => Path.GetFileName(file.Name)))
            texts[name] = files.TextByName(name);
        // the check would add the patches by itself, all or none
        texts["split_testing.json"] = "";
        return texts;
    }

    /// <summary>The names of the files whose patches are left out.</summary>
    static async Task<string[]> Refuse(Dictionary<string, string> texts, List<(string Name, JsonNode? Json)> patches)
    {
        List<(string Name, JsonNode? Json)> sound = [];
        // nearly always nothing is wrong
        if (await FindFault(texts, patches) != null)
            foreach (var patch in patches)
                if (await FindFault(texts, [.. sound, patch]) is { } fault)
                    DebugUtils.Warning(nameof(TrialPatches), $"The patch of {patch.Name} is left out: {fault}");
                else
                    sound.Add(patch);
        else
            sound = patches;
        return [.. patches.Except(sound).Select(patch => patch.Name)];
    }

    static async Task<string?> FindFault(Dictionary<string, string> texts, List<(string Name, JsonNode? Json)> patches)
    {
        try
        {
            await BalanceCheck.CheckDownloaded(Patch(texts, patches));
            return null;
        }
        // whatever it is: it is the patch's own fault, and no other patch should pay for it
        catch (Exception e)
        {
            return e.Message;
        }
    }

    static Dictionary<string, string> Patch(
        Dictionary<string, string> texts,
        List<(string Name, JsonNode? Json)> patches
    )
    {
        var patched = new Dictionary<string, string>(texts);
        foreach (var (name, patch) in patches)
        {
            var result = JsonPatcher.ApplyTo(Json.Parse(texts[name]), patch);
            patched[name] = result.IsSuccess
                ? result.StringResult
                : throw new ContentException(name, 0, $"{result.Message}");
        }
        return patched;
    }
}
