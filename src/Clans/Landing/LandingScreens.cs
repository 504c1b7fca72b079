/*
 * Registers the landing's panel, alert and fragments under their resource paths, and holds the
 * ways by which the clans are opened. Show leads to OpenClans, which goes on to Open for a
 * registered player and to the registration screen for any other. That screen is given
 * SwitchRegisterToClans as its success handler, which leads back to Open.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.Features.Screens;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;

namespace Vendral.Clans.Landing;

sealed class LandingScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Panel<LandingClanPanel>("ui/clans/landing/Landing", ShownFlag.Set);
        tables.Alert<ChatMentionAlert, ChatMentionAlertController>("ui/clans/landing/MentionAlert");
        tables.Fragment<SupportFragment>(ClanFragmentKind.Support, "ui/clans/landing/Support");
        tables.Fragment<GamesFragment>(ClanFragmentKind.Games, "ui/clans/landing/Games");
    }
}

public static class LandingOpenings
{
    static ICoreScreensSystem Screens => VNGC.Features.Need<ScreensFeature>().CoreScreensSystem;

    public static void Show(this ClanCore core) => Screens.OpenClans();

    /// <summary>A player without a name is asked for one first; if he declines, they stay closed.</summary>
    public static void OpenClans(this ICoreScreensSystem screens)
    {
        var panels = ClanPanelsController.Current;
        if (ClanCore.Current.State.Registered)
            panels.Open();
        else
            screens.OpenRegistration(new() { RegistrationSuccessHandler = panels.SwitchRegisterToClans });
    }

    /// <summary>Where they are open already, the newest panel looks at the state again.</summary>
    public static void Open(this ClanPanelsController panels)
    {
        panels.ShowRoot(instant: true);
        // On a LandingClanPanel this refresh runs ShowClanActualState, which matches the view to
        // the known state without a new Validate request.
        if (panels.IsShowed)
            panels.CurrentPanel?.Refresh();
        else
            panels.OpenClanPanel<LandingClanPanel>();
    }

    public static void SwitchRegisterToClans(this ClanPanelsController panels)
    {
        // Registered is read afresh here, so a call that still finds the player unregistered opens
        // nothing.
        if (ClanCore.Current.State.Registered)
            panels.Open();
    }
}
