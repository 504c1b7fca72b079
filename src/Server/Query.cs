using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Vendral.Server;

/// <summary>The fields of a request, and the secret that must have signed it.</summary>
sealed class Query(string text, string secret)
{
    readonly Dictionary<string, string> fields = text.Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(f => f.Split('=', 2))
        .GroupBy(f => Decode(f[0]), f => Decode(f.ElementAtOrDefault(1) ?? ""))
        .ToDictionary(same => same.Key, same => same.Last());

    /// <summary>What came as files, by the names of their fields.</summary>
    public Dictionary<string, byte[]> Files { get; init; } = [];

    /// <summary>In which the sender plays, like "ru".</summary>
    public string Language { get; init; } = "";

    /// <summary>What the referral server and the game share besides their secret.</summary>
    public string CheckWord { get; init; } = "";

    /// <summary>It has a signature that was found to be right.</summary>
    public bool IsSigned { get; private set; }

    public bool Has(string field) => fields.ContainsKey(field);

    /// <summary>Empty when it was not sent.</summary>
    public string this[string field] => fields.GetValueOrDefault(field, "");

    public long Number(string field) =>
        long.TryParse(this[field], CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new RefusedException(Refusal.Invalid, $"{field} is no number.");

    /// <summary>Ids travel as text. Who has sent none that a player could have here is 0, which is nobody.</summary>
    public long Player(string field) => PlayerOf(this[field]);

    /// <summary>The same for several.</summary>
    public IEnumerable<long> Players(string field) => List(field).Select(PlayerOf);

    public double Decimal(string field) =>
        double.TryParse(this[field], NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
        && double.IsFinite(number)
            ? number
            : throw new RefusedException(Refusal.Invalid, $"{field} is no number.");

    /// <summary>What was sent as field[0], field[1], …</summary>
    public List<string> List(string field) =>
        [
            .. Enumerable
                .Range(0, fields.Count)
                .Select(i => $"{field}[{i}]")
                .TakeWhile(fields.ContainsKey)
                .Select(name => this[name]),
        ];

    /// <summary>What was sent as field[key], by those keys.</summary>
    public Dictionary<string, string> Map(string field) =>
        fields
            .Where(sent => sent.Key.StartsWith($"{field}[", StringComparison.Ordinal) && sent.Key.EndsWith(']'))
            .ToDictionary(sent => sent.Key[(field.Length + 1)..^1], sent => sent.Value);

    /// <summary>Refuses what was not signed in the game server's order: the random key, this text, the secret.</summary>
    public void CheckKey(string signed) => Expect(this["rand_key"] + signed + secret);

    /// <summary>The order of the backend and the clans: this text, the random key, a player's key if any, the secret.</summary>
    public void CheckKeyTextFirst(string signed, string playerKey = "") =>
        Expect(signed + this["rand_key"] + playerKey + secret);

    /// <summary>The server's own signature below an answer.</summary>
    public string Sign(string answer) => Md5(answer + this["rand_key"] + secret);

    /// <summary>The same in the referral server's order.</summary>
    public string SignKeyFirst(string answer) => Md5(this["rand_key"] + answer + secret);

    static long PlayerOf(string id) => long.TryParse(id, CultureInfo.InvariantCulture, out var number) ? number : 0;

    void Expect(string signed)
    {
        if (!CryptographicOperations.FixedTimeEquals(Bytes(this["key"]), Bytes(Md5(signed))))
            throw new RefusedException(Refusal.BadSignature, "The request is not signed.");
        IsSigned = true;
    }

    /// <summary>The server's signature of a file: a random key, and a digest of that, the secret and the file's own.</summary>
    public string SignFile(byte[] content)
    {
        var randKey = RandomNumberGenerator.GetHexString(6, lowercase: true);
        return $"{randKey}-{Md5(randKey + secret + Convert.ToHexStringLower(MD5.HashData(content)))}";
    }

    /// <summary>Refuses a request whose field is not the secret itself.</summary>
    public void CheckSecret(string field)
    {
        if (!CryptographicOperations.FixedTimeEquals(Bytes(this[field]), Bytes(secret)))
            throw new RefusedException(Refusal.BadSignature, "The key is wrong.");
    }

    static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Bytes(text)));

    static byte[] Bytes(string text) => Encoding.UTF8.GetBytes(text);

    static string Decode(string text) => Uri.UnescapeDataString(text.Replace('+', ' '));
}
