using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>Takes flat events of texts, fractions and 64-bit whole numbers. All else in them is left out.</summary>
public sealed class FirebaseAnalytics : AnalyticsService
{
    public override void SendEvent(string name, Dictionary<string, object?>? parameters)
    {
        // purchases reach it by another way
        if (name == "purchase")
            return;
        if (name == "Post install" && parameters != null)
        {
            Report("post_install_firebase", parameters);
            Logger.Log(nameof(FirebaseAnalytics), "Firebase post install sent");
        }
        Report(name, parameters);
    }

    public override void AddToUserProfile(string key, object value)
    {
        if (value is string or bool)
            AnalyticsLog.Write(
                this,
                new
                {
                    property = key,
                    value = value is true ? "true"
                    : value is false ? "false"
                    : value,
                }
            );
    }

    public override void SetUserProfileId(string? id) => AnalyticsLog.Write(this, new { user = id });

    void Report(string name, Dictionary<string, object?>? parameters) =>
        AnalyticsLog.Write(
            this,
            new
            {
                @event = name,
                parameters = parameters
                    ?.Where(p => p.Value is null or string or double or long)
                    .ToDictionary(p => p.Key, p => p.Value ?? "null"),
            }
        );
}
