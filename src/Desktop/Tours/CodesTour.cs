/*
 * Three walks type promo codes into the settings and photograph what follows. Each opens the hub
 * and clicks settingsButton before it calls Enter, which opens the coupon panel if need be, types
 * one code and applies it. Click runs the stage after each press, so that the next step finds the
 * interface settled.
 */
using Vendral.Game.Data;
using Vendral.GameCore;

namespace Vendral.Desktop.Tours;

/// <summary>Promo codes, from the small print to the purse.</summary>
sealed class CodesTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks => new() { ["services-codes"] = Redeem };
    public override Dictionary<string, Action<Visit>> WalksWithEverything =>
        new() { ["services-codes-restart"] = Restart, ["services-codes-packed"] = Unpack };

    /// <summary>From the settings.</summary>
    public static void Enter(Visit visit, string code)
    {
        var stage = visit.Stage;
        // The panel may still be open from the code before, as when Unpack enters two in a row;
        // couponButton is clicked only where no panel is found.
        if (stage.Find("couponPanel") == null)
            Click(visit, "couponButton");
        // Selects what the field still holds, so that the new code replaces it.
        stage.Press(Key.A, control: true);
        stage.Type(code);
        Click(visit, "applyButton");
    }

    public static void Click(Visit visit, string button)
    {
        visit.Stage.Click(button);
        visit.Stage.Run(1);
    }

    static void Redeem(Visit visit)
    {
        visit.OpenHub();
        Click(visit, "settingsButton");
        visit.Shoot("services-codes-settings");
        Enter(visit, "curtainup");
        visit.Shoot("services-codes-bonus");
        Click(visit, "bonusAlert/takeButton");

        // The code of the first Enter again, in capitals and with the game in Russian, to picture
        // the answer to a used one.
        VNGC.Localization.CurrentLanguageCode = "ru";
        Enter(visit, "CURTAINUP");
        visit.Shoot("services-codes-ru-used");
    }

    static void Restart(Visit visit)
    {
        visit.OpenHub();
        Click(visit, "settingsButton");
        Enter(visit, "UNDERSTUDY");
        visit.Shoot("services-codes-restart");
        Click(visit, "bonusRestartAlert/okButton");
        visit.Restart();
        visit.WaitFor(RoutKeys.Hub.hubBattlePage);
        visit.Stage.Run(2);
        visit.Shoot("services-codes-understudy");
    }

    static void Unpack(Visit visit)
    {
        visit.OpenHub();
        Click(visit, "settingsButton");
        Enter(visit, "PACKUP");
        Enter(visit, "UNPACK");
        visit.Shoot("services-codes-unpack");
        Click(visit, "okButton");
        visit.Shoot("services-codes-unpacked");
    }
}
