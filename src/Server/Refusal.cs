namespace Vendral.Server;

/// <summary>Why a server says no, as the "error_code" of its answer. What 9 means, the command tells.</summary>
public enum Refusal
{
    Invalid = 1,
    BadSignature = 2,
    NotAllowed = 3,
    NotInClan = 9,
    UnknownRequest = 9,
    CannotJoin = 10,
    RequestClosed = 12,
    GiftLimit = 13,

    /// <summary>The game does not send it again.</summary>
    BadBadge = 99,
}

sealed class RefusedException(Refusal refusal, string message) : Exception(message)
{
    public Refusal Refusal => refusal;
}
