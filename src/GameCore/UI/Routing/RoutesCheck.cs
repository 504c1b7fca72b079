namespace Vendral.GameCore.UI.Routing;

/// <summary>Finds routes that could not open, and keeps the list of those still to come honest.</summary>
public static class RoutesCheck
{
    public static IEnumerable<Fault> Faults(DataSet data)
    {
        if (data.Get<RouterConfig>() is not { } config)
            return [new("config", 0, "there is no RouterConfig")];
        var routs = config.Routs.ToList();
        return
        [
            .. from rout in routs.Union<RoutData>(data.All<RoutData>(), ReferenceEqualityComparer.Instance)
            let fault = FindFault(rout, routs, config)
            where fault != null
            select data.Fault(rout, $"route {rout.Title}: {fault}").Faults[0],
            .. from template in config.RoutsToCome
            where !routs.Exists(r => r.Asset == template)
            select data.Fault(config, $"\"{template}\" in \"routsToCome\" is the template of no route").Faults[0],
        ];
    }

    static string? FindFault(RoutData rout, List<RoutData> routs, RouterConfig config)
    {
        if (!routs.Exists(r => ReferenceEquals(r, rout)))
            return "no group takes in its folder";
        if (routs.Find(r => r.Id == rout.Id) is { } first && !ReferenceEquals(first, rout))
            return $"its id is that of {first.Title}, too";
        if (!config.IsToCome(rout))
            return new ScreenRow(rout.Title, rout.Asset, typeof(RoutContainer)).FindFault();
        return Assets.Exists(rout.Asset) ? $"\"{rout.Asset}\" exists, so take it out of \"routsToCome\"" : null;
    }
}
