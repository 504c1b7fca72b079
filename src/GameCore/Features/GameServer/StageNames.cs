namespace Vendral.GameCore.Features.GameServer;

/// <summary>The house makes names of two words, like "Tin Fiddler". Each word has a text, so all can read them.</summary>
public static class StageNames
{
    /// <summary>Any other name stays as it is.</summary>
    public static string Translate(string nickname)
    {
        var keys = Array.ConvertAll(nickname.Split(' '), word => $"STAGE_NAME_{word}");
        return keys.Length == 2 && keys.All(VNGC.Localization.HasTranslation)
            ? string.Join(' ', keys.Select(key => VNGC.Localization.Get(key)))
            : nickname;
    }
}
