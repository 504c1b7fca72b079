using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Promo codes, and which computer has used which.</summary>
sealed class BackendCodes : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands => new() { ["backend/code/use"] = Use };

    public override Step[] Steps => [new(4, CreateTable)];

    void CreateTable() =>
        Store.Write("create table used_codes (code text not null, device text not null, primary key (code, device))");

    JsonObject Use(Query query)
    {
        var name = query["code"].ToUpperInvariant();
        if (Setup.StandIns["codes"]?[name] is not { } code)
            throw new RefusedException(Refusal.Invalid, "There is no such code.");
        var isRepeatable = (bool?)code["repeatable"] == true;
        if (!isRepeatable && Store.Write("insert or ignore into used_codes values ($1, $2)", name, query["udid"]) == 0)
            throw new RefusedException(Refusal.Invalid, "The code has been used.");
        return new() { ["action_data"] = code["action_data"]?.DeepClone() };
    }
}
