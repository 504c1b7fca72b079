using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Notifications;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.GameCore.Features.Players;

/// <summary>
/// What another subject lets the player change in his profile, for nothing. The template places it in "badgesContainer".
/// </summary>
public interface IProfileEditBlock
{
    event Block? Changed;

    /// <summary>False when it has nothing to offer this player.</summary>
    bool IsPresent { get; }
    bool HasChange { get; }

    void Initiate(IPlayerProfile profile);

    /// <summary>Just before the profile is sent, so that the change goes with it.</summary>
    void Apply();

    /// <summary>The server did not take it. What the player has picked stays picked.</summary>
    void Revert();
}

/// <summary>Changes the player's name, face and country, which costs crystals. After a failure all stays as he set it.</summary>
public sealed class PlayerEditFragment : PlayerFragment
{
    readonly ProfileForm form = null!;
    readonly Node badgesContainer = null!;
    readonly ProfileCompleteEditSubmitControl submitControl = null!;

    List<IProfileEditBlock> blocks = [];
    bool isSending;

    public override PlayerFragmentKind Kind => PlayerFragmentKind.PlayerEdit;

    protected override void Started()
    {
        base.Started();
        var profile = PlayerCore.ProfileCache.LocalPlayer;
        submitControl.Inject(PlayerCore.Game.Needed(), PlayerCore.Params.UpdatePlayerCost);
        submitControl.SubmitButton.Clicked += () => OnUpdateRequest().Forget();
        form.Changed += CheckChanges;
        form.LeadTo(submitControl.SubmitButton);
        form.Fill(profile.Nickname, profile.Icon, profile.Country);
        blocks = [.. badgesContainer.Below<IProfileEditBlock>(true)];
        foreach (var block in blocks)
        {
            block.Changed += CheckChanges;
            block.Initiate(profile);
        }
        badgesContainer.Active = blocks.Any(block => block.IsPresent);
    }

    void CheckChanges()
    {
        submitControl.SetButtonActive(form.IsValid && (form.HasChanges || blocks.Any(block => block.HasChange)));
        submitControl.UpdatePriceView(form.HasChanges);
    }

    async Task OnUpdateRequest()
    {
        if (isSending)
            return;
        isSending = true;
        ShowLoader();
        var changed = blocks.FindAll(block => block.HasChange);
        changed.ForEach(block => block.Apply());
        var result = await PlayerCore.UpdatePlayerRequest(
            form.Nickname,
            form.Icon,
            form.Country,
            isFree: !form.HasChanges
        );
        if (!result.Success)
            changed.ForEach(block => block.Revert());
        if (Gone)
            return;
        if (result.Success)
            CloseRequest();
        else
            OnUpdateFailed(result);
    }

    void OnUpdateFailed(AsyncResult result)
    {
        Logger.Log(nameof(PlayerEditFragment), $"OnUpdateFailed: {result.ErrorCode}; {result.ErrorMessage}");
        isSending = false;
        HideLoader();
        // of these he knows already
        if (
            result.ErrorCode
            is not (GameErrorCodes.NotEnoughMoney or GameErrorCodes.PurchaseCanceled or CrystalPayment.AlreadyPaying)
        )
            VNGC.Features.WarnOfNoConnection();
    }
}
