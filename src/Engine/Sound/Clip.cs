namespace Vendral.Engine;

/// <summary>A sound or a piece of music. Its length is known at once; the samples are made when it shall be heard.</summary>
public sealed class Clip
{
    /// <summary>Samples a second; every clip has one channel.</summary>
    public const int Rate = 44_100;

    internal const string Folder = "sounds";

    readonly Recipe recipe;
    readonly Lazy<Task<short[]>> samples;

    /// <param name="desk">Pieces of music take turns at it: each needs some twenty megabytes while it is made.</param>
    internal Clip(Recipe recipe, Lock? desk = null)
    {
        this.recipe = recipe;
        Length = recipe.Length;
        samples = new(() => Task.Run(Render));

        short[] Render()
        {
            lock (Loops && desk != null ? desk : new())
                return recipe.Render();
        }
    }

    /// <summary>Seconds.</summary>
    public float Length { get; }

    /// <summary>Music begins again without a gap.</summary>
    public bool Loops => recipe is Tune;

    /// <summary>Seconds of one bar of music, for changes that keep the beat.</summary>
    public float Bar => (recipe as Tune)?.Bar ?? 0;

    /// <summary>Made by a worker from the first time on that anyone asks.</summary>
    internal Task<short[]> Samples => samples.Value;

    public override string ToString() => recipe.Id;

    internal static Clip? Read(AssetFile file) => Context.Current.Part<Recipes>().Read(file.Key);

    internal static Clip StandIn(AssetFile file) => new(new Effect { Id = file.Key, Layers = [new() { Gain = 0 }] });

    internal static Task Prepare(AssetFile file) =>
        Check.OrStandIn(() => Read(file), () => null) is { } clip && Context.Current.Part<MixerState>().IsHeard
            ? clip.Samples
            : Task.CompletedTask;

    sealed class Recipes
    {
        readonly Dictionary<string, Clip?> clips = [];
        readonly Lock desk = new();
        DataSet? files;

        public Recipes() =>
            Assets.Reloaded += () =>
            {
                files = null;
                clips.Clear();
            };

        public Clip? Read(string key)
        {
            if (clips.TryGetValue(key, out var clip))
                return clip;
            if (!key.StartsWith(Folder + "/"))
                return null;
            files ??= new(Folder);
            if (files.Get<Recipe>(key[(Folder.Length + 1)..]) is not { } recipe)
                return clips[key] = null;
            return clips[key] = recipe.Lacks is { } lacks
                ? throw files.Fault(recipe, $"expected {lacks}")
                : new(recipe, desk);
        }
    }
}
