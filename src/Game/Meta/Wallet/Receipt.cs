using System.Globalization;
using Vendral.Game.Data;

namespace Vendral.Game.Meta.Wallet;

/// <summary>
/// What one cause gives or takes of what the player keeps, as a line of the log. Whoever changes money, cards, chests or
/// bought speed writes one in the same frame. Only the earnings of a battle have none: its own result counts them.
/// </summary>
/// <param name="Items">Goods as <see cref="Cards"/> and the others name them, with what came or went.</param>
public sealed record Receipt(string Cause, IReadOnlyList<(string Goods, double Amount)> Items)
{
    /// <summary>Won chests in their places.</summary>
    public const string Chests = "chests";

    /// <summary>Seconds at double speed.</summary>
    public const string Speed = "speed";

    /// <summary>A code or a developer's tool, which may change anything.</summary>
    public bool IsUnlimited { get; private init; }

    public static string Money(CurrencyType type) => $"{type}";

    /// <summary>Of a hero and of the tower that he can be.</summary>
    public static string Cards(string key) => $"cards of {key}";

    public static string Level(string key) => $"level of {key}";

    public static void Write(string cause, params IEnumerable<(string Goods, double Amount)> items) =>
        new Receipt(cause, [.. items]).Write();

    public static void WriteUnlimited(string cause) => new Receipt(cause, []) { IsUnlimited = true }.Write();

    public override string ToString() =>
        IsUnlimited ? "anything"
        : Items.Count == 0 ? "nothing that is counted"
        : string.Join(
            ", ",
            Items.Select(item => string.Create(CultureInfo.InvariantCulture, $"{item.Goods} {item.Amount:+0.##;-0.##}"))
        );

    void Write() => Log.Write(new(LogLevel.Info, nameof(Receipt), Cause) { Source = this });
}
