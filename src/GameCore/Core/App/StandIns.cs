using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>What the local server and the stand-ins for outside services answer, each under its name.</summary>
public static class StandIns
{
    /// <summary>Read anew at each question, so that a walk can change it.</summary>
    public static JsonObject All
    {
        get => Context.Current.Part<Held>().All ??= Json.Parse(Assets.Find("server/stand_ins", ".json")?.Text ?? "{}");
        set => Context.Current.Part<Held>().All = value;
    }

    sealed class Held
    {
        public JsonObject? All;
    }
}
