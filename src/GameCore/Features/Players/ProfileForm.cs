using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;
using static Vendral.GameCore.Features.GameServer.PlayerValidationHelper;

namespace Vendral.GameCore.Features.Players;

/// <summary>Name, face and country, as the registration asks for them and the profile changes them.</summary>
public sealed class ProfileForm : Component
{
    readonly FigureStage stage = null!;
    readonly IconEditController iconEdit = null!;
    readonly ErrorInputView nameError = null!;
    readonly Label counterText = null!;
    readonly SearchCountrySelector countrySelector = null!;

    (string Nickname, Icon? Icon, string Country) filledIn;

    public event Block? Changed;

    /// <summary>Blanks around it do not count, so that nobody is called "   ".</summary>
    public string Nickname => Plain(NameInput.Text);
    public Icon Icon => iconEdit.Icon.Needed();
    public string Country => countrySelector.Selected;
    public bool IsValid => GetPlayerNameValidationError(Nickname) == null;

    /// <summary>Something is not as it was filled in.</summary>
    public bool HasChanges =>
        Nickname != filledIn.Nickname || !Icon.Equals(filledIn.Icon) || Country != filledIn.Country;

    Field NameInput => nameError.Field;

    /// <summary>Once, when the form is active.</summary>
    public void Fill(string nickname, Icon icon, string? country)
    {
        var choices = ProfileConfiguration.Current;
        NameInput.Limit = NicknameMaxLength;
        NameInput.Text = nickname;
        iconEdit.Inject(choices.ProfileIcons);
        iconEdit.SetIcon(icon.Clone());
        countrySelector.Inject(choices.Countries);
        // the strip of flags needs its width
        Layout.Now();
        countrySelector.Select(country);
        stage.Show(Icon);
        filledIn = (Nickname, Icon.Clone(), Country);
        counterText.Node.Active = false;

        NameInput.Changed += OnNameChanged;
        NameInput.Ended += _ => ValidateInput();
        iconEdit.OnIconChange += OnIconChanged;
        countrySelector.OnCountryChange += _ => Changed.SafeInvoke();
        Changed.SafeInvoke();
    }

    /// <summary>What is typed next takes the place of the name.</summary>
    public void OfferName()
    {
        Input.Focus = NameInput.Node;
        NameInput.SelectAll();
    }

    /// <summary>Enter in the name goes on to the button that saves it: face and country can still be chosen before.</summary>
    public void LeadTo(Button saveButton) =>
        NameInput.Submitted += _ =>
        {
            if (saveButton.Usable)
                Tween.Later(this, 0, () => Input.Focus = saveButton.Node).On(Loop.Real);
        };

    public void EndTyping()
    {
        if (NameInput.HasFocus)
            Input.Focus = null;
    }

    /// <summary>A name that is still being typed is not called too short.</summary>
    void OnNameChanged(string text)
    {
        nameError.IsError = false;
        counterText.Node.Active = text.Length >= NicknameMaxLength - NicknameMaxLengthAlert;
        counterText.Text = $"{text.Length}/{NicknameMaxLength}";
        Changed.SafeInvoke();
    }

    void ValidateInput() => nameError.ShowError(GetPlayerNameValidationError(Nickname));

    void OnIconChanged()
    {
        stage.Show(Icon);
        stage.Act();
        Changed.SafeInvoke();
    }
}
