using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Knows the time, and greets new installations.</summary>
sealed class Backend : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new()
        {
            ["time/api/gettime"] = TellTime,
            ["backend/firstcheck"] = _ => new JsonObject(),
            ["backend/appcheck"] = _ => new JsonObject(),
        };

    JsonObject TellTime(Query query)
    {
        var time = Now.ToString(CultureInfo.InvariantCulture);
        return new() { ["time"] = time, ["out_key"] = query.Sign(time) };
    }
}
