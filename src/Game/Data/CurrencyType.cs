namespace Vendral.Game.Data;

public enum CurrencyType
{
    None = -1,

    /// <summary>Gold.</summary>
    Soft = 0,

    /// <summary>Crystals.</summary>
    Hard = 1,

    /// <summary>Iron, earned and spent inside one battle.</summary>
    Battle = 2,

    /// <summary>The carousel's tickets.</summary>
    Soft2 = 3,
    SpeedTickets = 4,
    Keys = 5,
}
