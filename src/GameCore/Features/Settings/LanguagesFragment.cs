using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Settings;

/// <summary>Lets the player choose a language: the first press marks it, the second one takes it.</summary>
public sealed class LanguagesFragment : CoreFragment
{
    readonly Label currentLanguageText = null!;
    readonly Node scrollRect = null!;
    readonly Node flagsRoot = null!;
    readonly Node flagPrefab = null!;

    /// <summary>All round the languages: whoever presses there changed his mind.</summary>
    readonly Button inputBlockerButton = null!;

    readonly List<LanguageFlagController> flagsList = [];

    public override CoreFragmentKind Kind => CoreFragmentKind.Languages;

    protected override void Created()
    {
        var texts = VNGC.Localization;
        var spoken = texts.GetActiveLanguageCodeList();
        foreach (var language in texts.LanguagesContainer.Flags.Where(l => spoken.Contains(l.LanguageCode)))
        {
            var flag = flagPrefab.Copy(flagsRoot).Need<LanguageFlagController>();
            flag.SetData(language);
            flag.OnButtonClicked += () => Mark(flag);
            flag.OnSelectClicked += () => Choose(flag.Code);
            flagsList.Add(flag);
        }
        Layout.Now();
        scrollRect.SetSize(1, Math.Min(scrollRect.Size.Y, flagsRoot.Size.Y));
        inputBlockerButton.Clicked += () => Mark(null);
        UpdateView();
    }

    protected override void Hide(Action onHide)
    {
        Mark(null);
        base.Hide(onHide);
        VNGC.Localization.ChangeLanguageWasShowed = true;
        (Options as LanguagesFragmentOptions)?.OnCloseAction.SafeInvoke();
    }

    void Mark(LanguageFlagController? marked)
    {
        foreach (var flag in flagsList)
            flag.SetSelectionState(flag == marked);
    }

    void Choose(string code)
    {
        VNGC.Localization.CurrentLanguageCode = code;
        Mark(null);
        UpdateView();
    }

    void UpdateView()
    {
        var texts = VNGC.Localization;
        var current = texts.LanguagesContainer.GetLanguageCode(texts.CurrentLanguageCode);
        currentLanguageText.Text = texts.GetLanguageName(current);
        foreach (var flag in flagsList)
            flag.SetSelected(flag.Code == current);
    }
}

/// <summary>One language on offer.</summary>
public sealed class LanguageFlagController : Component
{
    readonly Label languageText = null!;
    readonly AddressableSpriteView flag = null!;
    readonly Button button = null!;
    readonly Button selectButton = null!;

    /// <summary>Seen on the present language.</summary>
    readonly Node selectMarkObject = null!;

    public event Action OnButtonClicked
    {
        add => button.Clicked += value;
        remove => button.Clicked -= value;
    }

    public event Action OnSelectClicked
    {
        add => selectButton.Clicked += value;
        remove => selectButton.Clicked -= value;
    }

    public string Code { get; private set; } = "";

    public void SetData(FlagConfigData flagData)
    {
        Code = Node.Name = flagData.LanguageCode;
        languageText.Text = VNGC.Localization.GetLanguageName(Code);
        flag.SetSprite(flagData.Flag);
        SetSelectionState(false);
    }

    public void SetSelected(bool selected) => selectMarkObject.Active = selected;

    /// <summary>A marked language asks to be confirmed.</summary>
    public void SetSelectionState(bool marked) => selectButton.Node.Active = marked;
}

public sealed class LanguagesFragmentOptions : FragmentOptions
{
    /// <summary>Called as the page begins to go, whatever was chosen.</summary>
    public Block? OnCloseAction { get; init; }
}
