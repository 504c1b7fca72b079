namespace Vendral.Engine;

/// <summary>A sound or a piece of music. Its length is known at once; the samples are made when it shall be heard.</summary>
public sealed class Clip
{
    /// <summary>Samples a second; every clip has one channel.</summary>
    public const int Rate = 44_100;

    internal const string Folder = "sounds";

    readonly Recipe recipe;
    readonly Lazy<Task<short[]>> samples;

    internal Clip(Recipe recipe)
    {
        this.recipe = recipe;
        Length = recipe.Length;
        samples = new(() => Task.Run(recipe.Render));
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

    internal static Task Prepare(AssetFile file) =>
        Context.Current.Part<MixerState>().IsHeard && Read(file) is { } clip ? clip.Samples : Task.CompletedTask;

    sealed class Recipes
    {
        readonly DataSet files = new(Folder);
        readonly Dictionary<string, Clip?> clips = [];

        public Clip? Read(string key)
        {
            if (clips.TryGetValue(key, out var clip))
                return clip;
            var recipe = key.StartsWith(Folder + "/") ? files.Get<Recipe>(key[(Folder.Length + 1)..]) : null;
            return clips[key] = recipe == null ? null : new(recipe);
        }
    }
}
