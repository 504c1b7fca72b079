using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Knows the time, and whether there is a newer version of the game's files.</summary>
sealed class Backend : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["time/api/gettime"] = TellTime, ["backend/version/check"] = CheckVersion };

    JsonObject TellTime(Query query)
    {
        var time = Now.ToString(CultureInfo.InvariantCulture);
        return new() { ["time"] = time, ["out_key"] = query.Sign(time) };
    }

    /// <summary>The shipped files are the newest.</summary>
    static JsonObject CheckVersion(Query query) =>
        new()
        {
            ["q"] = new JsonObject { ["show_rating"] = true, ["is_prod"] = true },
        };
}
