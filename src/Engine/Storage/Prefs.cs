using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vendral.Engine;

/// <summary>Small settings of this computer: numbers, texts and switches by name.</summary>
public static class Prefs
{
    static Kept All => Context.Current.Part<Kept>();

    /// <summary>The setting, or <paramref name="or"/> when it lacks or is of another kind.</summary>
    public static T Get<T>(string key, T or)
    {
        if (All.Values.Get(key).Scalar() is not { } text)
            return or;
        try
        {
            return Values.Read<T>(text);
        }
        catch (FormatException)
        {
            return or;
        }
    }

    public static void Set<T>(string key, T value)
    {
        All.Values[key] = Convert.ToString(value, CultureInfo.InvariantCulture);
        All.Changed = true;
    }

    /// <summary>
    /// Writes the settings; they are on disk when it returns. Pausing, quitting and turning to another window do it, too,
    /// and so they make up for a time at which nothing could be written.
    /// </summary>
    public static void Save() => All.Save();

    sealed class Kept
    {
        const string File = "prefs.json";

        static readonly JsonSerializerOptions indented = new() { WriteIndented = true };

        public readonly JsonObject Values = Files.ReadJson(File);
        public bool Changed;

        public Kept()
        {
            Loop.Paused += Save;
            Loop.Quitting += Save;
            Device.TurnedAway += Save;
        }

        public void Save()
        {
            if (!Changed)
                return;
            try
            {
                Files.Write(File, Values.ToJsonString(indented));
                Changed = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warn("Prefs", e.Message);
            }
        }
    }
}
