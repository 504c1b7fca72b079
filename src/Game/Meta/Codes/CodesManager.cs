/*
 * Matches the keys of a bonus code with its adapters, and turns the parts found into one list of
 * steps. ApplyCode runs that list in order, sums up what the player is to be told and then forces
 * a save. RequiresRestart looks at the same parts but reads no steps, so it can be asked without
 * changing anything.
 */
using System.Text.Json.Nodes;
using Vendral.Game.Meta.Wallet;
using Vendral.Game.State;
using Vendral.GameCore;
using Vendral.GameCore.Features.Codes;

namespace Vendral.Game.Meta.Codes;

/// <summary>Carries out promo codes. All of a code is read before any of it is done.</summary>
public sealed class CodesManager : ICodesAdapter
{
    readonly GameState state;
    readonly CodeAdapter[] codesArray;

    public CodesManager(GameState state)
    {
        this.state = state;
        codesArray =
        [
            new SaveCodeAdapter(),
            new CurrencyCodeAdapter(),
            new DebugCodeAdapter(),
            new LocationCodeAdapter(state.ActivitiesState.Storyline),
            new TutorialCodeAdapter(state.TutorialState),
            new HeroesCodeAdapter(state.HeroesState),
            new PropertyCodeAdapter(state.MetaState.PropertiesInfo),
            new CategoryCodeAdapter(state.MetaState.CategoriesInfo),
            new LabCodeAdapter(state.MetaState.LabPropertiesInfo),
            new SubscribeCodeAdapter(),
        ];
        VNGC.Features.Codes()?.SubscribeForBonusData(this);
    }

    public bool RequiresRestart(BonusCode code) =>
        code.Data.Bool("restart") || Parts(code).Any(part => part.Adapter.RequiresRestart(part.Value));

    public BonusData ApplyCode(BonusCode code)
    {
        // ToList makes the lazy adapters do their checks now; without it a bad hero level would be
        // found only after earlier steps had been applied.
        var steps = Parts(code).SelectMany(part => part.Adapter.Read(part.Value)).ToList();
        BonusData granted = default;
        Receipt.WriteUnlimited("code");
        foreach (var step in steps)
        {
            step.Apply();
            granted += step.Shown;
        }
        state.MetaState.ForceSave();
        return granted;
    }

    /// <summary>
    /// Goes by the order of codesArray, not by that of the code, so currency is changed before
    /// heroes however the code is written. A key without an adapter is passed over.
    /// </summary>
    IEnumerable<(CodeAdapter Adapter, JsonNode Value)> Parts(BonusCode code)
    {
        foreach (var adapter in codesArray)
            if (code.Data.Get(adapter.Key) is { } value)
                yield return (adapter, value);
    }
}
