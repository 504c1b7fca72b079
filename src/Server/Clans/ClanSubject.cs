using System.Globalization;
using System.Text.Json.Nodes;

namespace Vendral.Server.Clans;

/// <summary>One thing that the clan server knows about. This holds how all of them learn who is asking.</summary>
abstract class ClanSubject : Subject
{
    protected const int PageLength = 20;

    public override Dictionary<string, Func<Query, JsonNode>> Commands => [];

    protected ClanRules Rules => Setup.Clans;

    /// <summary>What the house troupe has done about this subject in a clan while nobody asked.</summary>
    public virtual IEnumerable<Happening> Happenings(Interval interval) => [];

    /// <summary>Who has signed with his own key.</summary>
    /// <param name="signed">The fields under the signature; his id alone when none is named.</param>
    protected Caller ByPlayer(Query query, string idField = "player_id", params string[] signed) =>
        Of<Membership>().Admit(SignerOf(query, idField, signed));

    /// <summary>The same for a command that is no business of his clan, which then need not move on to this moment.</summary>
    protected long SignerOf(Query query, string idField = "player_id", params string[] signed)
    {
        var id = query.Player(idField);
        query.CheckKeyTextFirst(Signed(query, signed is [] ? [idField] : signed), Players.KeyOf(Store, id));
        return id;
    }

    /// <summary>For whom the request speaks, which only the server's secret has signed. Nobody speaks for a figure.</summary>
    protected Caller BySecret(Query query, string idField, params string[] signed)
    {
        query.CheckKeyTextFirst(Signed(query, signed));
        var id = query.Player(idField);
        Players.KeyOf(Store, id);
        return Of<Membership>().Admit(id);
    }

    protected static JsonObject Yes(string member = "successful") => new() { [member] = true };

    /// <summary>Ids travel as text; 0 is nobody.</summary>
    protected static string TextOf(long id) => id == 0 ? "" : id.ToString(CultureInfo.InvariantCulture);

    /// <summary>How many entries come before the page that is asked for.</summary>
    protected static int Skipped(Query query) => PageLength * ((int)Math.Clamp(query.Number("page"), 1, 1_000_000) - 1);

    static string Signed(Query query, string[] fields) => string.Concat(fields.Select(field => query[field]));
}

enum Role
{
    Stranger = -1,
    Applicant,
    Member,
    Moderator,
    Administrator,
}

/// <summary>A player and what he is in his clan.</summary>
/// <param name="Clan">0 for none.</param>
sealed record Caller(long Id, long Clan = 0, Role Role = Role.Stranger)
{
    public bool IsMember => Role >= Role.Member;

    /// <summary>To any other clan than his own he is a stranger.</summary>
    public Caller In(long clan) => clan == Clan ? this : new(Id);

    public Caller AtLeast(Role least) =>
        Role >= least ? this : throw new RefusedException(Refusal.NotAllowed, $"This needs the role {least}.");

    /// <summary>A chat has a refusal of its own, by which the game learns that he was kicked.</summary>
    public Caller InChat() => IsMember ? this : throw new RefusedException(Refusal.NotInClan, "He is no member.");
}

/// <summary>Fields that several commands of the clans have.</summary>
static class ClanFields
{
    /// <summary>Far above what the game can reach, and low enough for any sum of them.</summary>
    const double MostCounted = 1e9;

    extension(Query query)
    {
        /// <summary>What a player has typed, without control characters but for the ends of lines.</summary>
        /// <param name="plain">What is left of a name.</param>
        public string Typed(string field, int least, int most, Func<string, string>? plain = null)
        {
            var text = new string([.. query[field].Where(letter => letter == '\n' || !char.IsControl(letter))]).Trim();
            text = plain == null ? text : plain(text);
            return text.Length >= least && text.Length <= most
                ? text
                : throw new RefusedException(Refusal.Invalid, $"{field} must have {least} to {most} characters.");
        }

        public string Country(string field) => query.Typed(field, 2, 3).ToLowerInvariant();

        /// <summary>A score or a count, for which the server has only the game's word.</summary>
        public long Amount(string field) => (long)Math.Clamp(query.Decimal(field), 0, MostCounted);

        /// <summary>0 for what is no id.</summary>
        public long Id(string field) => IdOf(query[field]);

        public List<long> Ids(string field) => [.. query.List(field).Select(IdOf).Distinct()];
    }

    static long IdOf(string text) => long.TryParse(text, CultureInfo.InvariantCulture, out var id) ? id : 0;
}
