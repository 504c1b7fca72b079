using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>The commands of the backend. Their fields go out in the order in which they stand here.</summary>
public sealed class NetworkBehaviour(State state, ISessionInfoProvider session, ClientLog log)
{
    const string SessionHeader = "x-session-id";
    const int MostAnswerBytes = 1 << 20;
    const int UsualTimeout = 10;

    public static ServerSettings Server => ServerSettings.Of("backend");

    Field ApiKey => new("trza_key", state.Configuration.ApiKey);
    Field AppId => new("app_id", state.Configuration.AppId);
    Field DeviceId => new("udid", state.DeviceId);

    public Task<AsyncResult<JsonNode>> RequestFirstLaunch() => Send("firstcheck", []);

    public Task<AsyncResult<JsonNode>> RequestVersionCheck(JsonObject parameters) =>
        Send(
            "version/check",
            [
                ApiKey,
                AppId,
                DeviceId,
                new("res", Device.Model),
                new("rev", Device.Version),
                new(State.DeviceOS, state.NativeDataAdapter.DeviceOSVersion),
                new("mods", state.ActiveModulesString),
            ],
            parameters
        );

    public Task<AsyncResult<JsonNode>> SendAdditionalAppInfo() =>
        Send(
            "appcheck",
            [ApiKey, AppId, new("app_name", state.Configuration.AppName), new("app_url", state.Configuration.UrlScheme)]
        );

    /// <param name="use">Asked for a second time, because the answer was lost, the backend answers as it did first.</param>
    public Task<AsyncResult<JsonNode>> RequestRedeemCode(string? code, string use) =>
        Send("code/use", [ApiKey, AppId, DeviceId, new("code", code ?? ""), new("use_id", use)], changes: true);

    public Task<AsyncResult<JsonNode>> RequestPrivacyPolicyAgreement(string playerId, string? countryCode) =>
        Send(
            "privacy/agreement",
            [
                new("country", countryCode),
                new("game_player_id", playerId),
                ApiKey,
                AppId,
                DeviceId,
                .. Signature(state.DeviceId + playerId),
            ],
            changes: true
        );

    public Task<AsyncResult<JsonNode>> RequestOffersInfo(string userName, IReadOnlyDictionary<string, string> offers) =>
        Send(
            "billing/offersignature",
            [
                AppId,
                ApiKey,
                DeviceId,
                new("user_name", userName),
                .. Signature(state.DeviceId),
                .. offers.Select(offer => new Field($"offers[{offer.Key}]", offer.Value)),
            ],
            timeout: 30
        );

    /// <summary>Answers the path of a temporary file.</summary>
    public async Task<AsyncResult<string>> DownloadArchive(string url)
    {
        AsyncResult<string> answer = default;
        var request = new NetworkFileRequest(
            "trza_archive_{0}.tmp",
            url,
            path => answer = new(path),
            (code, message) => answer = AsyncResult<string>.Failure(code, message)
        )
        {
            // the start waits for it: a slow line gets a minute, a dead one no more than any command
            RequestTimeout = 60,
            MostSilence = TimeSpan.FromSeconds(UsualTimeout),
            MostBytes = Unzipper.MostArchiveBytes,
        };
        request.AddHeader(SessionHeader, session.SessionId);
        // the rest of the address may be signed
        log.LogMessage(
            $"Start downloading file from: {(Uri.TryCreate(url, UriKind.Absolute, out var from) ? from.Host : "")}"
        );
        await request.Start();
        return answer;
    }

    static Field[] Signature(string input)
    {
        var randKey = Security.GetRandKey();
        return
        [
            new("rand_key", randKey),
            new("key", Security.GetMD5Hash(input + randKey + Server.Secret, MD5Format.Lower)),
        ];
    }

    async Task<AsyncResult<JsonNode>> Send(
        string command,
        Field[] own,
        JsonObject? data = null,
        int timeout = UsualTimeout,
        bool changes = false
    )
    {
        Field[] fields =
        [
            new("rza_version", state.Configuration.Version),
            .. own,
            new("os", State.DeviceOS),
            new("rev", Device.Version),
            new("session_id", session.SessionId),
        ];
        data ??= [];
        foreach (var (key, value) in fields.Where(f => f.Value != null))
            data[key] = value;
        log.LogRequest(command, data);

        AsyncResult<JsonNode> answer = default;
        var request = new NetworkApiRequest(
            $"{Server.Address}/{command}",
            data,
            response => answer = new(response),
            (code, message) =>
            {
                log.LogError(code, message);
                answer = AsyncResult<JsonNode>.Failure(code, message);
            }
        )
        {
            RequestTimeout = timeout,
            MostBytes = MostAnswerBytes,
            IsRepeated = changes && Server.RemembersKeys,
        };
        request.AddHeader(SessionHeader, session.SessionId);
        await request.Start();
        return changes && !request.IsAnswered ? new(AsyncResult.NoAnswer, answer.ErrorMessage) : answer;
    }

    /// <summary>Without a value it is left out.</summary>
    readonly record struct Field(string Key, string? Value);
}
