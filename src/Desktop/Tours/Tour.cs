namespace Vendral.Desktop.Tours;

/// <summary>Walks through one part of the program, for pictures of it. Every class of this kind is found by itself.</summary>
abstract class Tour
{
    /// <summary>
    /// Each begins with a fresh visit. A walk that takes no pictures on its way gets one at its end, under its name.
    /// </summary>
    public virtual Dictionary<string, Action<Visit>> Walks => [];

    /// <summary>Those that need the profile "everything".</summary>
    public virtual Dictionary<string, Action<Visit>> WalksWithEverything => [];

    public static IEnumerable<Walk> All =>
        typeof(Tour)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Tour)))
            .Select(type => (Tour)Activator.CreateInstance(type).Needed())
            .SelectMany(tour => In(null, tour.Walks).Concat(In(Profiles.Everything, tour.WalksWithEverything)))
            .OrderBy(walk => walk.Name, StringComparer.Ordinal);

    static IEnumerable<Walk> In(string? profile, Dictionary<string, Action<Visit>> walks) =>
        walks.Select(walk => new Walk(walk.Key, profile, walk.Value));
}

/// <param name="Profile">The one that it needs, if any.</param>
sealed record Walk(string Name, string? Profile, Action<Visit> Steps)
{
    /// <summary>Ends a moment after the last step, when what that has set going has come to rest.</summary>
    public void Take(Visit visit)
    {
        Steps(visit);
        visit.Stage.Run(.5f);
    }
}
