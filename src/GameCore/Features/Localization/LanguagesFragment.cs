using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Localization;

/// <summary>Lets the player choose a language: the first press marks it, the second one takes it.</summary>
public sealed class LanguagesFragment : Fragment
{
    readonly Label currentLanguageText = null!;
    readonly Node flagsRoot = null!;
    readonly Node flagPrefab = null!;

    /// <summary>All round the languages: whoever presses there changed his mind.</summary>
    readonly Button inputBlockerButton = null!;

    readonly List<LanguageFlagController> flags = [];

    protected override void Created()
    {
        var texts = VNGC.Localization;
        var codes = texts.LanguagesContainer.Flags.Select(f => f.LanguageCode);
        foreach (var code in codes.Intersect(texts.GetActiveLanguageCodeList()))
        {
            var flag = flagPrefab.Copy(flagsRoot).Get<LanguageFlagController>()!;
            flag.SetData(code);
            flag.OnButtonClicked += () => Mark(flag);
            flag.OnSelectClicked += () => Choose(code);
            flags.Add(flag);
        }
        inputBlockerButton.Clicked += () => Mark(null);
        UpdateView();
    }

    protected override void Closing()
    {
        VNGC.Localization.ChangeLanguageWasShowed = true;
        (Options as LanguagesFragmentOptions)?.OnCloseAction.SafeInvoke();
    }

    void Mark(LanguageFlagController? marked)
    {
        foreach (var flag in flags)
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
        foreach (var flag in flags)
            flag.SetSelected(flag.Code == current);
    }
}

/// <summary>One language on offer.</summary>
public sealed class LanguageFlagController : Component
{
    readonly Label languageText = null!;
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

    public void SetData(string code)
    {
        Code = Node.Name = code;
        languageText.Text = VNGC.Localization.GetLanguageName(code);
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
