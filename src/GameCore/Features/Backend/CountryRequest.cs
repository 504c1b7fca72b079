using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>Asks an outside service in which country this computer is.</summary>
sealed class CountryRequest : NetworkRequest
{
    readonly string key;
    readonly Block<string> onSuccess;

    CountryRequest(ServerSettings server, Block<string> onSuccess, FailBlock onFail)
        : base($"{server.Address}/json/", null, onFail)
    {
        (key, this.onSuccess) = (server.Secret, onSuccess);
        RequestTimeout = 5;
    }

    /// <summary>An answer that names no country is a failure.</summary>
    public static async Task<AsyncResult<string>> GetCountry()
    {
        var server = ServerSettings.Of("country");
        var answer = new AsyncResult<string>(-1, "The lookup has no key.");
        if (server.Secret.Length > 0)
            await new CountryRequest(
                server,
                country => answer = new(country),
                (_, why) => answer = new(-1, why)
            ).Start();
        return answer;
    }

    // the key joins the address only here, since failures log the address
    protected override HttpRequestMessage Prepare() => To(HttpMethod.Get, $"{Url}?key={Uri.EscapeDataString(key)}");

    protected override void Receive(byte[] body)
    {
        if (NetworkApiRequest.Read(body).Text("countryCode") is { Length: > 0 } country)
            Succeed(onSuccess, country);
        else
            ProcessError(-1, "The answer names no country.");
    }
}
