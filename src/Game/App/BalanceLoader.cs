using Vendral.Game.Data;
using Vendral.GameCore.Features;

namespace Vendral.Game.App;

/// <summary>Brings the balance into the game: as shipped or sent, and as the trials change it that the player is in.</summary>
static class BalanceLoader
{
    /// <summary>The models by their types. The files are read at once, each on a thread of its own.</summary>
    public static async Task<IEnumerable<(Type, object)>> Load(IFeatureStorage features)
    {
        var files = features.Need<TRZAFilesFeature>();
        var texts = BalanceFile.All.ToDictionary(SentName, file => files.TextByName(SentName(file)));
        await TrialPatches.ApplyTo(texts, features);
        return await Task.WhenAll(
            BalanceFile.All.Select(file => Background.Run(() => (file.Model, file.Parse(texts[SentName(file)]))))
        );
    }

    /// <summary>The main one goes by its bare name among the files that a server sends.</summary>
    static string SentName(BalanceFile file) => file.Model == typeof(MainConfig) ? file.Name : $"{file.Name}.json";
}
