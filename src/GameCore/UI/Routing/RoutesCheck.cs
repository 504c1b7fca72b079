/*
 * Checks the configured routes together with the RoutData of the data set, and yields at most one
 * fault for each. The union compares by reference, so two routes that share an id both stay in and
 * the clash can be seen.
 */
namespace Vendral.GameCore.UI.Routing;

/// <summary>Finds routes that could not open.</summary>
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
            let fault = FindFault(rout, routs)
            where fault != null
            select data.Fault(rout, $"route {rout.Title}: {fault}").Faults[0],
        ];
    }

    /// <summary>
    /// Null means no fault. The first route with an id passes that test; later ones are reported.
    /// </summary>
    static string? FindFault(RoutData rout, List<RoutData> routs)
    {
        if (!routs.Exists(r => ReferenceEquals(r, rout)))
            return "no group takes in its folder";
        if (routs.Find(r => r.Id == rout.Id) is { } first && !ReferenceEquals(first, rout))
            return $"its id is that of {first.Title}, too";
        return new ScreenRow(rout.Title, rout.Asset, typeof(RoutContainer)).FindFault();
    }
}
