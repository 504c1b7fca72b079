using System.Text.Json.Nodes;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Core;

/// <summary>
/// Something of the clans that a game may do without. It follows the events of the <see cref="ClanCore"/>, which does not
/// know it, and has one member of the clans' save entry.
/// </summary>
public abstract class ClanModule
{
    public abstract string SaveKey { get; }

    public virtual void OnGameConnected() { }

    public abstract JsonNode ToJson();

    /// <summary>
    /// Not called where the save lacks its member. An empty object is for one that could not be read, and leaves nothing of
    /// it.
    /// </summary>
    public abstract void FromJson(JsonNode data);
}

/// <summary>Makes one module. Every class of this kind is found by itself.</summary>
interface IClanModuleFactory
{
    ClanModuleKind Kind { get; }

    ClanModule Create(ClanCore core);
}

/// <summary>In the order in which they are made, told of the game and saved.</summary>
public enum ClanModuleKind
{
    ClanBadges,
    PlayerBadges,
    Stickers,
    Warehouse,
    GlobalChat,
    Perks,
    Ping,
    Events,
}

/// <summary>The modules that are switched on.</summary>
public sealed class ClanModules
{
    readonly List<ClanModule> modules = [];
    readonly Dictionary<ClanModule, SavedPart> parts = [];

    /// <summary>By its class, or by an interface that it has. Null when it is switched off.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var module in modules)
            if (module is T found)
                return found;
        return null;
    }

    internal void Create(ClanCore core)
    {
        var factories =
            from type in typeof(ClanModules).Assembly.GetTypes()
            where type.IsClass && type.IsAssignableTo(typeof(IClanModuleFactory))
            select (IClanModuleFactory)Activator.CreateInstance(type).Needed();
        foreach (var factory in factories.OrderBy(f => f.Kind))
            if (IsOn(factory.Kind, core.Configuration.ModulesConfig))
                modules.Add(factory.Create(core));
    }

    internal void OnGameConnected() => modules.ForEach(module => module.OnGameConnected());

    internal void ToJson(JsonObject json) =>
        modules.ForEach(module => json[module.SaveKey] = PartOf(module).Write(module.ToJson));

    internal void FromJson(JsonNode data)
    {
        foreach (var module in modules)
            if (data.Get(module.SaveKey) is { } own)
                PartOf(module)
                    .Read(
                        own,
                        saved =>
                        {
                            module.FromJson(saved ?? new JsonObject());
                            return module.ToJson();
                        }
                    );
    }

    SavedPart PartOf(ClanModule module) =>
        parts.TryGetValue(module, out var part) ? part : parts[module] = new(module.SaveKey);

    internal static bool IsOn(ClanModuleKind kind, ClanModulesConfig config) =>
        kind switch
        {
            ClanModuleKind.ClanBadges => config.ClanBadgesModuleEnable,
            ClanModuleKind.PlayerBadges => config.UserBadgesModuleEnable,
            ClanModuleKind.Stickers => config.StickersModuleEnable,
            ClanModuleKind.Warehouse => config.WarehouseModuleEnable,
            ClanModuleKind.GlobalChat => config.GlobalChatModuleEnable,
            ClanModuleKind.Perks => config.PerksModuleEnable,
            ClanModuleKind.Events => config.EventsModuleEnable,
            _ => true,
        };
}
