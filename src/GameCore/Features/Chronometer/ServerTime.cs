using System.Globalization;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Chronometer;

/// <summary>Asks a server for the time and believes only an answer that it signed for this very question.</summary>
static class ServerTime
{
    const string Path = "/api/gettime";
    const string SaltKey = "rand_key";
    const int Timeout = 5;

    // a server in the network that is outside of these years has lost its clock
    static readonly long earliest = StartOf(2026);
    static readonly long latest = StartOf(2100);

    /// <summary>Unix seconds, or which way it failed.</summary>
    public static async Task<(ChronometerEventType Outcome, long Time)> Ask()
    {
        var server = ServerSettings.Of("time");
        var salt = $"{Random.Shared.Next()}";
        var outcome = (ChronometerEventType.ServerNotAvailable, 0L);
        await new NetworkGetRequest(
            server.Address + Path,
            new() { [SaltKey] = salt },
            answer => outcome = Read(answer, salt + server.Secret, server.IsInside),
            (code, _) =>
            {
                // -1 is an answer that is none
                if (code == -1)
                    outcome.Item1 = ChronometerEventType.ServerAnswerNotCorrect;
            }
        )
        {
            RequestTimeout = Timeout,
        }.Start();
        return outcome;
    }

    static (ChronometerEventType, long) Read(JsonNode answer, string signed, bool isAnyYear)
    {
        var time = answer.Text("time");
        var key = Security.GetMD5Hash(time + signed, MD5Format.Lower);
        return
            key.Equals(answer.Text("out_key"), StringComparison.OrdinalIgnoreCase)
            && long.TryParse(time, CultureInfo.InvariantCulture, out var seconds)
            && (isAnyYear || seconds >= earliest && seconds < latest)
            ? (ChronometerEventType.Validated, seconds)
            : (ChronometerEventType.ServerAnswerNotCorrect, 0);
    }

    static long StartOf(int year) => new DateTimeOffset(year, 1, 1, 0, 0, 0, default).ToUnixTimeSeconds();
}
