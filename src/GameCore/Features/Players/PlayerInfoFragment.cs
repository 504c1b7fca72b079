/*
 * Shows a player's profile: figure, name, score, country and time in the game. Inject must supply
 * the id before the fragment starts, since Started loads the player through OnFocus, and each
 * later focus loads him again. LoadPlayer asks the profile cache and then either fills the view in
 * UpdateProfile or shows an error that leads back to OnFocus.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Players;

/// <summary>Any player's playbill. One's own has the way to change it.</summary>
public sealed class PlayerInfoFragment : PlayerFragment
{
    const int LeastSecondsInGame = 60;

    /// <summary>All that tells of the player; out of sight until he is known.</summary>
    readonly Node details = null!;
    readonly FigureStage stage = null!;
    readonly Label nicknameText = null!;
    readonly SpritePackView scoreImage = null!;
    readonly Label scoreText = null!;
    readonly Node countryContainer = null!;
    readonly AddressableSpriteView countryImage = null!;
    readonly Label countryText = null!;
    readonly Node inGameContainer = null!;
    readonly Label inGameText = null!;
    readonly SubmitControl submitControl = null!;

    string playerId = "";

    public override PlayerFragmentKind Kind => PlayerFragmentKind.Player;

    public void Inject(string playerId) => this.playerId = playerId;

    /// <summary>He may come back from changing it.</summary>
    public override void OnFocus() => LoadPlayer().Forget();

    protected override void Created()
    {
        scoreImage.SetSpritePack(VNGC.Features.Need<CoreDefaultsFeature>().ScoreIconPack);
        submitControl.Button.Clicked += () => FragmentsSystem.ShowPlayerEdit();
    }

    protected override void Started()
    {
        base.Started();
        OnFocus();
    }

    async Task LoadPlayer()
    {
        var request = PlayerCore.ProfileCache.GetPlayerAsync(playerId);
        // An answer that is already there is shown without the loader flashing up.
        if (!request.IsCompleted)
            ShowLoader();
        var answer = await request;
        // The fragment may have been closed during the wait, and its view must then not be
        // touched.
        if (Gone)
            return;
        HideLoader();
        if (answer.Success)
        {
            UpdateProfile(answer.Result);
            return;
        }
        Logger.Log(nameof(PlayerInfoFragment), $"OnPlayerGetFailed: {answer.ErrorCode}; {answer.ErrorMessage}");
        VNGC.Features.WarnOfNoConnection();
        // Gets OnFocus as its action, so trying again takes the same path as the first load.
        ShowError(OnFocus);
    }

    void UpdateProfile(IPlayerProfile profile)
    {
        details.Active = true;
        stage.Show(profile.Icon);
        nicknameText.Text = profile.ShownNickname;
        scoreText.Text = $"{profile.Score:0}";
        ShowCountry(profile.Country);
        ShowTimeInGame(profile.RegisterDate);
        // Hidden first at each load, so that a button from an earlier one does not remain when the
        // profile is not the local player's or he is not registered.
        submitControl.Hide(force: true);
        if (profile.IsLocal && PlayerCore.Registered)
            submitControl.Show();
    }

    void ShowCountry(string? code)
    {
        var countries = PlayerCore.ProfileConfiguration.Countries;
        var name = countries.NameKeyOf(code);
        // A country without a known name key hides the whole block, and the lookup of its picture
        // is never reached.
        countryContainer.Active = name != null;
        if (name == null)
            return;
        countryImage.SetSprite(countries[code]);
        countryText.Localize(name);
    }

    void ShowTimeInGame(long registerDate)
    {
        // A date of 0 or less counts as unknown and hides the block.
        inGameContainer.Active = registerDate > 0;
        if (!inGameContainer.Active)
            return;
        // Raised to at least 60 seconds: someone registered 20 seconds ago is shown as 60, and so
        // is one whose date lies ahead of the present clock, where the difference is negative.
        var time = DateUtils.SecondsToTimedMessage(Math.Max(LeastSecondsInGame, TimeModule.ActualTime - registerDate));
        inGameText.Text = VNGC.Localization.Get(time.Key, time.ValueCount);
    }
}
