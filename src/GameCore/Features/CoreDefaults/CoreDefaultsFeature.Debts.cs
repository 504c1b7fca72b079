using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.CoreDefaults;

// What a server has sold though its answer got lost. A purchase is noted on the disk before it is sent, and paid as soon as
// the server's word on how things stand shows that it was made.
public sealed partial class CoreDefaultsFeature
{
    readonly HashSet<PlaceOfSpendResources> buying = [];
    bool isPlaying;

    static ISaveProvider Saves => VNGC.Features.Need<SaveFeature>().SaveManager.Needed();

    /// <summary>For the game to call at its start, as soon as it can take crystals.</summary>
    public void StartPaying()
    {
        isPlaying = true;
        PayDebts();
    }

    /// <summary>Whoever calls takes the crystals himself in the frame in which this succeeds.</summary>
    public async Task<AsyncResult> Buy(Debt debt, Func<Task<AsyncResult>> askServer)
    {
        buying.Add(debt.Place);
        try
        {
            var isTriedAgain = State.Debts.Contains(debt);
            if (!isTriedAgain)
            {
                // an earlier one that was paid since is not meant, though it was asked for in the same words
                LostCommands.Current.Forget();
                State.Debts.Add(debt);
                if (await Saves.ForceSaveAsync() is { Success: false } unsaved)
                {
                    State.Debts.Remove(debt);
                    return unsaved;
                }
            }
            var answer = await askServer();
            // a "no" to another try does not tell what became of the first
            if (answer.Success || (!answer.IsUnanswered && !isTriedAgain))
                State.Debts.Remove(debt);
            return answer;
        }
        finally
        {
            buying.Remove(debt.Place);
        }
    }

    /// <summary>The server has told how things stand, so what it has sold is known from what it has not.</summary>
    /// <param name="standing">That of the <see cref="Debt.Proof"/> where the purchase was made.</param>
    public void SettleDebts(PlaceOfSpendResources place, string standing)
    {
        if (buying.Contains(place))
            return;
        State.Debts.RemoveAll(debt => debt.Place == place && !debt.IsProven && debt.Proof != standing);
        State.Debts = [.. State.Debts.Select(debt => debt.Place == place ? debt with { IsProven = true } : debt)];
        PayDebts();
    }

    void PayDebts()
    {
        foreach (var debt in State.Debts.Where(debt => debt.IsProven).ToList())
            Pay(debt).Forget();
    }

    /// <summary>In silence. Who has spent his crystals since pays another time.</summary>
    async Task Pay(Debt debt)
    {
        if (!isPlaying || GameAdapter is not { } game || !game.CanSpendHardCurrency(debt.Price))
            return;
        using var payment = await CrystalPayment.Prepare(game, debt.Price, debt);
        if (!payment.Spend(debt.Place))
            return;
        State.Debts.Remove(debt);
        Saves.Save(SavePriority.Important);
    }
}

/// <param name="Proof">How things stand on the server once it has made the purchase, and not before.</param>
/// <param name="IsProven">It has, and only the crystals are missing.</param>
public sealed record Debt(
    [property: JsonPropertyName("place")] PlaceOfSpendResources Place,
    [property: JsonPropertyName("price")] double Price,
    [property: JsonPropertyName("proof")] string Proof,
    [property: JsonPropertyName("proven")] bool IsProven = false
);
