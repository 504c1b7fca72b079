using System.Text;
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Where a player is, and who has agreed to the privacy policy.</summary>
sealed class BackendPrivacy : Subject
{
    const int New = 1;
    const int Known = 2;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["backend/privacy/agreement"] = Agree };

    public override Dictionary<string, Func<Query, byte[]>> Downloads => new() { ["country/json/"] = TellCountry };

    public override Step[] Steps => [new(2, CreateTable)];

    void CreateTable() =>
        Store.Write(
            "create table agreements (player text primary key, device text not null, country text not null, time integer not null)"
        );

    JsonObject Agree(Query query)
    {
        var (player, device) = (query["game_player_id"], query["udid"]);
        query.CheckKeyTextFirst(device + player);
        var added = Store.Write(
            "insert or ignore into agreements values ($1, $2, $3, $4)",
            player,
            device,
            query["country"],
            Now
        );
        return new() { ["status"] = added > 0 ? New : Known };
    }

    byte[] TellCountry(Query query)
    {
        query.CheckSecret("key");
        return Encoding.UTF8.GetBytes(
            new JsonObject { ["countryCode"] = Setup.StandIns["country"]?.DeepClone() }.ToJsonString()
        );
    }
}
