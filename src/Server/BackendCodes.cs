using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Promo codes, and which computer has used which.</summary>
sealed class BackendCodes : Subject
{
    public override Dictionary<string, Func<Query, JsonNode>> Commands => new() { ["backend/code/use"] = Use };

    public override Step[] Steps => [new(4, CreateTable), new(10, NoteUses)];

    void CreateTable() =>
        Store.Write("create table used_codes (code text not null, device text not null, primary key (code, device))");

    void NoteUses() => Store.Write("alter table used_codes add column use text not null default ''");

    JsonObject Use(Query query)
    {
        var name = query["code"].ToUpperInvariant();
        var codes = Setup.StandIns["codes"];
        // in another language it is the same code, and pays no second time
        name = (string?)codes?[name]?["same_as"] ?? name;
        if (codes?[name] is not { } code)
            throw new RefusedException(Refusal.Invalid, "There is no such code.");
        var isRepeatable = (bool?)code["repeatable"] == true;
        if (!isRepeatable && !IsFirst(name, query["udid"], query["use_id"]))
            throw new RefusedException(Refusal.Invalid, "The code has been used.");
        // the player's save remembers it, too: this store may get lost, and so may the computer's id
        return new()
        {
            ["action_data"] = code["action_data"]?.DeepClone(),
            ["once"] = !isRepeatable,
            ["name"] = name,
        };
    }

    /// <summary>A use that comes again has lost its answer on the way.</summary>
    bool IsFirst(string name, string device, string use) =>
        Store.Write("insert or ignore into used_codes values ($1, $2, $3)", name, device, use) > 0
        || use != ""
            && Store.Number(
                "select count(*) from used_codes where (code, device, use) = ($1, $2, $3)",
                name,
                device,
                use
            ) > 0;
}
