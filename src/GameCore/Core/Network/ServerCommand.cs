using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>One form posted to a server that knows players, and its answer read into a model.</summary>
/// <param name="Fields">Those that are null are left out.</param>
public sealed record ServerCommand(string Server, string Path, JsonObject Fields)
{
    string words = "";

    /// <summary>Seconds, in place of the usual ones.</summary>
    public int? Timeout { get; init; }

    /// <summary>
    /// It changes something, so it must not be done twice because an answer was lost. The same words said again are then the
    /// same command and keep their random key.
    /// </summary>
    public bool Changes { get; init; }

    /// <inheritdoc cref="ServerSettings.RemembersKeys"/>
    public bool RemembersKeys { get; init; }

    /// <summary>The fields go in the address, not in a form.</summary>
    public bool IsGet { get; init; }
    public Dictionary<string, string> Headers { get; init; } = [];
    public Dictionary<string, NetworkFileData> Files { get; } = [];

    /// <summary>A number is signed in just the form in which it is sent.</summary>
    public static string TextOf(double number) => number.ToString("G15", CultureInfo.InvariantCulture);

    /// <summary>For a field that is left out when it is empty.</summary>
    public static string? IfAny(string? text) => string.IsNullOrEmpty(text) ? null : text;

    /// <summary>Fails without sending anything.</summary>
    public static Task<AsyncResult<T>> Refuse<T>(string? reason) => Task.FromResult(AsyncResult<T>.Failure(-1, reason));

    /// <param name="signed">Makes the text whose hash is the signature, from a random key.</param>
    public void Sign(Func<string, string> signed)
    {
        words = Changes ? Fields.ToJsonString() : "";
        var randKey = Changes ? LostCommands.Current.Take(this, words) : Security.GetRandKey();
        Fields["rand_key"] = randKey;
        Fields["key"] = Security.GetMD5Hash(signed(randKey), MD5Format.Lower);
    }

    /// <param name="read">Answers null for a response that is not what it should be.</param>
    public async Task<AsyncResult<T>> Send<T>(Func<JsonNode, T?> read)
        where T : class
    {
        var answer = default(AsyncResult<T>);
        FailBlock onFail = (code, message) => answer = AsyncResult<T>.Failure(code, message);
        var converter = new Converter<T>(read, model => answer = new(model), onFail);
        var url = $"{Server}/{Path}";
        NetworkApiRequest request = IsGet
            ? new NetworkQueryRequest(url, converter.Convert, onFail)
            : new NetworkApiRequest(url, null, converter.Convert, onFail) { IsRepeated = Changes && RemembersKeys };
        await Start(request);
        if (!Changes)
            return answer;
        if (request.IsAnswered)
        {
            LostCommands.Current.Forget(Server);
            return answer;
        }
        LostCommands.Current.Add(this, words);
        return new(AsyncResult.NoAnswer, answer.ErrorMessage);
    }

    /// <summary>For an answer that is a file.</summary>
    public async Task<AsyncResult<byte[]>> Download(int mostBytes)
    {
        var answer = default(AsyncResult<byte[]>);
        FailBlock onFail = (code, message) => answer = AsyncResult<byte[]>.Failure(code, message);
        await Start(
            new NetworkBodyRequest($"{Server}/{Path}", null, body => answer = new(body), onFail)
            {
                MostBytes = mostBytes,
            }
        );
        return answer;
    }

    Task Start(NetworkRequest request)
    {
        request.RequestTimeout = Timeout ?? request.RequestTimeout;
        foreach (var (key, value) in Fields)
            request.AddRequestValue(key, value);
        foreach (var (key, file) in Files)
            request.AddRequestValue(key, file.Data, file.Name, file.Mime);
        foreach (var (key, value) in Headers)
            request.AddHeader(key, value);
        return request.Start();
    }

    sealed class Converter<T>(Func<JsonNode, T?> read, Block<T> onConvert, FailBlock onFail)
        : DataConverter<T>(onConvert, onFail)
        where T : class
    {
        protected override bool Convert(ref T? instance, JsonNode data) => (instance = read(data)) != null;
    }
}
