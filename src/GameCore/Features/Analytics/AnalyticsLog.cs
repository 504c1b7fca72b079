/*
 * Keeps a local record of the analytics reports. Both Write methods lead to the current context's
 * instance, whose Add joins the time, the service name and the report's own fields into one flat
 * object, masks it and appends it to the file.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Vendral.GameCore.Features.Analytics;

/// <summary>
/// Stands for the outside services: all that they were told since the program started is in the player's folder, a
/// line of JSON each. Proofs of purchase are left out.
/// </summary>
sealed class AnalyticsLog
{
    const string File = "analytics.log";

    /// <summary>
    /// Matched exactly against the written names, which are camel case for properties, so
    /// TransactionId is caught as transactionId.
    /// </summary>
    static readonly string[] secrets = ["receipt", "signature", "transactionId"];
    static readonly JsonSerializerOptions options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public AnalyticsLog() => Files.Try(nameof(AnalyticsLog), () => Files.Delete(File));

    public static void Write(AnalyticsService service, object report) => Write(service.GetType().Name, report);

    public static void Write(string service, object report) =>
        Context.Current.Part<AnalyticsLog>().Add(service, report);

    void Add(string service, object report)
    {
        var line = new JsonObject { ["time"] = $"{Device.Clock.GetUtcNow().UtcDateTime:s}", ["service"] = service };
        // The report has to serialise to a JSON object, or AsObject throws. A node can have only
        // one parent, hence the clone.
        foreach (var (key, value) in JsonSerializer.SerializeToNode(report, options)!.AsObject())
            line[key] = value?.DeepClone();
        Mask(line);
        Files.Try(nameof(AnalyticsLog), () => Files.Append(File, line.ToJsonString(options) + '\n'));
    }

    static void Mask(JsonObject values)
    {
        // Iterates over a copy, as values is changed inside the loop.
        foreach (var (key, value) in values.ToList())
            if (secrets.Contains(key))
                values[key] = "…";
            else if (value is JsonObject inner)
                Mask(inner);
    }
}
