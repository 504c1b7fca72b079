namespace Vendral.GameCore.Core;

/// <summary>Where features and the game report what happens.</summary>
public interface IAnalyticsAdapter
{
    /// <summary>The values are texts, numbers, switches, null or further dictionaries of such.</summary>
    void PostEvent(string eventName, Dictionary<string, object?> data, AdditionalProps additionalProps);

    void AddUserProfileCounter(string attributeKey, double delta);
    void AddStringToUserProfile(string key, string value);
    void AddBoolToUserProfile(string key, bool value);
    void AddNumberToUserProfile(string key, double number);
}
