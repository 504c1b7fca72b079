using Vendral.Clans.Kit;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Chat.Global;

/// <summary>Switches between the talk of the world and that of the player's country.</summary>
public sealed class CountryButtonController : Component
{
    const float DisabledAlpha = .45f;

    readonly Toggle toggle = null!;
    readonly AddressableSpriteView countryImage = null!;
    readonly Image worldImage = null!;
    readonly HintController hintController = null!;

    public event Block? OnToggleValueChanged;

    /// <summary>True for his country.</summary>
    public bool CountryToggleValue => toggle.Checked;

    public void Inject(string country) => countryImage.SetSprite(ProfileConfiguration.Current.Countries[country]);

    protected override void Created()
    {
        SetupValues();
        toggle.Changed += isOn =>
        {
            SetupValues();
            hintController.ShowHint(isOn, "GLOBAL_CHAT_HINT_COUNTRY", "GLOBAL_CHAT_HINT_WORLD");
            OnToggleValueChanged.SafeInvoke();
        };
    }

    void SetupValues()
    {
        countryImage.Colour = Colour.White.Fade(toggle.Checked ? 1 : DisabledAlpha);
        worldImage.Colour = Colour.White.Fade(toggle.Checked ? DisabledAlpha : 1);
    }
}
