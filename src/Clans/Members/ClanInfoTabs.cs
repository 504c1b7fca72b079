using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Members;

public enum InfoType
{
    Info,
    Users,
    Requests,
    Upgrades,
    Badges,
}

/// <summary>One tab of a clan's page. Whatever lies in "tabsRoot" of that template gets its button, in that order.</summary>
public abstract class ClanInfoTab : Component
{
    public abstract InfoType Type { get; }
    public abstract string TitleKey { get; }

    protected FragmentsSystem Pages { get; private set; } = null!;

    /// <summary>Has the whole page show the clan again, after the tab has changed it.</summary>
    protected Action Refresh { get; private set; } = null!;

    public virtual bool IsOffered(Clan clan) => true;

    /// <summary>For the mark on its button.</summary>
    public virtual int CountWaiting(Clan clan) => 0;

    /// <summary>What it needs besides the clan, each time that this has been loaded.</summary>
    public virtual Task<AsyncResult> Load(Clan clan) => Task.FromResult<AsyncResult>(default);

    /// <summary>Also while another tab is open.</summary>
    public virtual void Show(Clan clan) { }

    internal void Inject(FragmentsSystem pages, Action refresh) => (Pages, Refresh) = (pages, refresh);
}

/// <summary>The buttons of the tabs.</summary>
public sealed class SwitchController : ToggleSwitch<InfoType>
{
    readonly Node tabButton = null!;
    readonly List<(ClanInfoTab Tab, Toggle Toggle)> tabs = [];

    public IEnumerable<ClanInfoTab> Tabs => tabs.Select(pair => pair.Tab);

    protected override IEnumerable<(InfoType, Toggle)> Toggles => tabs.Select(pair => (pair.Tab.Type, pair.Toggle));

    public void Fill(IEnumerable<ClanInfoTab> all, InfoType first)
    {
        foreach (var tab in all)
        {
            var button = tabButton.Copy(Node);
            button.Name = $"tab{tab.Type}";
            button.Below<Label>().First().Localize(tab.TitleKey);
            tabs.Add((tab, button.Need<Toggle>()));
            Listen(tab.Type, button.Need<Toggle>());
        }
        Changed += _ => ShowOpenTab();
        Reset(first);
    }

    /// <summary>The first tab takes the place of an open one that is no longer offered.</summary>
    public void Show(Clan clan)
    {
        foreach (var (tab, toggle) in tabs)
        {
            toggle.Node.Active = tab.IsOffered(clan);
            toggle.Node.Below<CountMark>(inactive: true).Single().Show(tab.CountWaiting(clan));
            if (toggle.Node.Active)
                tab.Show(clan);
        }
        if (!Tabs.Any(tab => tab.Type == Value && tab.IsOffered(clan)))
            Reset(tabs[0].Tab.Type);
        ShowOpenTab();
    }

    public void Open(InfoType type)
    {
        Reset(type);
        ShowOpenTab();
    }

    void ShowOpenTab()
    {
        foreach (var tab in Tabs)
            tab.Node.Active = tab.Type == Value;
    }
}

/// <summary>The facts of a clan.</summary>
public sealed class ClanFactsTab : ClanInfoTab
{
    readonly Label worldPlaceText = null!;
    readonly Label localPlaceText = null!;
    readonly Label localPlaceCountryText = null!;
    readonly AddressableSpriteView countryFlagImage = null!;
    readonly Label scoreText = null!;
    readonly Label userAmountText = null!;
    readonly Label joinRequirementText = null!;
    readonly Label privacyText = null!;
    readonly Label createDateText = null!;

    public override InfoType Type => InfoType.Info;
    public override string TitleKey => "CLANS_TAB_INFO";

    public override void Show(Clan clan)
    {
        worldPlaceText.Text = ValidateHelper.PlaceToString(clan.WorldPlace);
        localPlaceText.Text = ValidateHelper.PlaceToString(clan.LocalPlace);
        MemberTexts.ShowCountry(countryFlagImage, localPlaceCountryText, clan.Country);
        scoreText.Text = MemberTexts.Score(clan.Score);
        userAmountText.Text = $"{clan.Amount}/{clan.Capacity}";
        joinRequirementText.Text =
            clan.JoinRequirement > 0
                ? MemberTexts.Score(clan.JoinRequirement)
                : VNGC.Localization.Get("CLANS_ENTRY_ANY_SCORE");
        privacyText.Localize(clan.IsPublic ? "CLANS_ENTRY_PUBLIC" : "CLANS_ENTRY_PRIVATE");
        createDateText.Text = clan.CreateUtcDate > 0 ? MemberTexts.TimeSince(clan.CreateUtcDate) : "";
    }
}
