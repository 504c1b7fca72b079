/*
 * Keeps exported archives in one table, one row for each pair of package and name. All three
 * handlers get a Query that LocalServer has built, and LocalServer runs them one at a time. Save
 * and GetByName take the pair from the same two fields, but sign it in opposite orders, so a
 * signature for one does not fit the other. Check only reads a setting and touches no table.
 */
using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>Exported saves, each under its name. What is in them is none of the server's business.</summary>
sealed class Exchange : Subject
{
    /// <summary>
    /// 4 &lt;&lt; 20 is 4,194,304 bytes; a file of just that length is still accepted.
    /// </summary>
    const int MostBytes = 4 << 20;
    const int NewState = 1;
    const int Overwritten = 2;

    public override Dictionary<string, Func<Query, JsonNode>> Commands =>
        new() { ["exchange/state/check"] = Check, ["exchange/state/save"] = Save };

    public override Dictionary<string, Func<Query, byte[]>> Downloads =>
        new() { ["exchange/state/get-by-name"] = GetByName };

    public override Step[] Steps => [new(6, CreateTable)];

    void CreateTable() =>
        Store.Write(
            "create table exported_saves (package text not null, name text not null, archive blob not null, primary key (package, name))"
        );

    /// <summary>
    /// A setting that is missing or null counts as false.
    /// </summary>
    JsonObject Check(Query query) => new() { ["need_save"] = (bool?)Setup.StandIns["need_save"] == true };

    JsonObject Save(Query query)
    {
        var (package, name) = Address(query);
        query.CheckKey(package + name);
        // A file that was not sent is null and fails the pattern just as an empty one does, so
        // nothing is deleted before the archive is known to be usable.
        if (
            name.Length == 0
            || query.Files.GetValueOrDefault("state_file") is not { Length: > 0 and <= MostBytes } archive
        )
            throw new RefusedException(Refusal.Invalid, "A save needs a name and a file of a sensible size.");
        // The number of deleted rows is the only sign that a save was there, so the delete must
        // come before the insert; the primary key would refuse a second row anyway.
        var before = Store.Write("delete from exported_saves where package = $1 and name = $2", package, name);
        Store.Write("insert into exported_saves values ($1, $2, $3)", package, name, archive);
        return new() { ["status"] = before > 0 ? Overwritten : NewState };
    }

    byte[] GetByName(Query query)
    {
        var (package, name) = Address(query);
        query.CheckKey(name + package);
        // The primary key allows one row at most, so SingleOrDefault cannot meet two. A missing
        // save is refused as Invalid, which LocalServer turns into a 404.
        return Store
                .Read(
                    "select archive from exported_saves where package = $1 and name = $2",
                    row => (byte[])row[0],
                    package,
                    name
                )
                .SingleOrDefault()
            ?? throw new RefusedException(Refusal.Invalid, "There is no such save.");
    }

    static (string Package, string Name) Address(Query query) =>
        (query["state_meta[package_name]"], query["state_meta[name]"]);
}
