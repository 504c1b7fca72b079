using System.Text;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.SplitTesting;

public sealed record SplitTestingExperiment(long Id, string ExperimentName, string GroupName);

/// <summary>One answer of the service. The last one is kept, so that a start without an answer goes as the one before.</summary>
sealed record RemoteConfigCache(
    IReadOnlyList<SplitTestingExperiment> Experiments,
    IReadOnlyDictionary<string, string> Data
)
{
    const string SaveKey = "frbs_cnfg_cch";

    /// <summary>Under this stands the one with which the game last reached its main menu.</summary>
    public const string ProvenKey = "frbs_cnfg_prvn";

    /// <summary>Tells this answer from others; empty where it changes nothing.</summary>
    public string Edition =>
        Data.Count == 0
            ? ""
            : Security.GetMD5Hash(string.Concat(Data.Select(m => $"{m.Key}\n{m.Value}\n")), MD5Format.Lower);

    /// <summary>Empty where none was kept, or where it is damaged.</summary>
    public static RemoteConfigCache Load(Envelope codec, string key = SaveKey)
    {
        Json.TryParse(Encoding.UTF8.GetString(codec.Decode(Prefs.Get(key, "")) ?? []), out var kept);
        return new(
            [
                .. (kept.Get("experiments") as JsonArray ?? []).Select(e => new SplitTestingExperiment(
                    e.Long("id"),
                    e.Text("experiment"),
                    e.Text("group")
                )),
            ],
            (kept.Get("cache") as JsonObject ?? []).ToDictionary(m => m.Key, m => m.Value.Scalar() ?? "")
        );
    }

    public void Save(Envelope codec, string key = SaveKey)
    {
        var kept = new JsonObject
        {
            ["experiments"] = new JsonArray([
                .. Experiments.Select(e => new JsonObject
                {
                    ["id"] = e.Id,
                    ["experiment"] = e.ExperimentName,
                    ["group"] = e.GroupName,
                }),
            ]),
            ["cache"] = new JsonObject(Data.Select(m => KeyValuePair.Create(m.Key, (JsonNode?)m.Value))),
        };
        var text = codec.Encode(Encoding.UTF8.GetBytes(kept.ToJsonString()));
        if (text == Prefs.Get(key, ""))
            return;
        Prefs.Set(key, text);
        Prefs.Save();
    }
}
