using System.Text.Json.Nodes;

namespace Vendral.Server;

/// <summary>One thing that the servers know about, with its commands and its tables. Every class of this kind is found by itself.</summary>
abstract class Subject
{
    // seconds, as all times here
    public const int Minute = 60;
    public const int Hour = 60 * Minute;
    public const int Day = 24 * Hour;

    Dictionary<Type, Subject> others = [];

    /// <summary>
    /// By server and path, as in "game/player/create". Each runs in a transaction of its own and answers the response,
    /// or throws a <see cref="RefusedException"/>, which takes back all that it wrote.
    /// </summary>
    public abstract Dictionary<string, Func<Query, JsonNode>> Commands { get; }

    /// <summary>Commands whose answer is a body as it is, without the envelope.</summary>
    public virtual Dictionary<string, Func<Query, byte[]>> Downloads => [];

    public virtual Step[] Steps => [];

    protected Store Store { get; private set; } = null!;
    protected ServerSetup Setup { get; private set; } = null!;

    /// <summary>Unix seconds.</summary>
    protected long Now => Setup.Clock.GetUtcNow().ToUnixTimeSeconds();

    protected T Of<T>()
        where T : Subject => (T)others[typeof(T)];

    public static List<Subject> All(Store store, ServerSetup setup)
    {
        var all = typeof(Subject)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Subject)) && !type.IsAbstract)
            .Select(type => (Subject)Activator.CreateInstance(type)!)
            .ToList();
        var byType = all.ToDictionary(subject => subject.GetType());
        all.ForEach(subject => (subject.Store, subject.Setup, subject.others) = (store, setup, byType));
        return all;
    }
}
