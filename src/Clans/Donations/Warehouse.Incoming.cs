using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Donations;

// Gifts to the player.
public sealed partial class Warehouse
{
    const int MaxIncomeDonationGrab = 90;

    Task<AsyncResult>? validation;
    long invalidateTime;

    /// <summary>The server has told of the player's requests and of the gifts to them.</summary>
    public event Block? OnValidate;

    /// <summary>The player's own, as the server told last.</summary>
    public IReadOnlyList<ClanResourceRequest> OwnRequests { get; private set; } = [];

    /// <summary>Refused while the last time is recent.</summary>
    public Task<AsyncResult> TryToValidateWithServer() =>
        TimeModule.TimeTill(invalidateTime, Config.InvalidateInterval) <= 0
            ? ValidateWithServer()
            : Task.FromResult(refused);

    /// <summary>Fetches what others have given. Whoever asks meanwhile gets the same answer.</summary>
    public Task<AsyncResult> ValidateWithServer() =>
        validation is { IsCompleted: false } running ? running : validation = Validate();

    /// <summary>Forgets what is too old, unless the clock may be wrong.</summary>
    public void ValidateIncomingDonations()
    {
        if (!TimeModule.IsValid)
            return;
        State.ForgetIncoming(Now - Config.IncomeDonationForgetTime);
        State.ForgetOutcoming(Now - Config.MaxDonateInfoLifeTime);
    }

    /// <summary>What the game does not accept stays here, and is offered again after its next start.</summary>
    public void SendAllIncomingDonationsToGame()
    {
        foreach (var donation in State.IncomingDonations.ToList())
            if (core.Game.AddResource(donation.ResourceType, donation.ResourceId, donation.Value))
                State.Remove(donation);
            else
                State.PutAside(donation);
        core.Saves.Save(SavePriority.Important);
    }

    /// <summary>
    /// The server lists a gift until it hears that the save has it. Where that news was lost it lists the gift again,
    /// which is then known by its id.
    /// </summary>
    async Task<AsyncResult> Validate()
    {
        invalidateTime = Now + Config.InvalidateInterval;
        if (isGameStarted)
            RepeatGifts();
        var answer = await core.Connection.CheckResources(core.Game.PlayerId);
        if (answer.Result is not { } requests)
            return Fail("Validate", answer.Outcome);
        OwnRequests = requests;
        foreach (var request in requests)
            State.Block(Math.Max(request.ExpireDate, request.Date + Config.BlockRequestInterval));
        List<IncomingDonation> listed = [.. requests.SelectMany(request => request.Donations)];
        State.TakeIn(listed, Now);
        var outcome = listed.Count > 0 ? await Grab(listed) : default;
        OnValidate.SafeInvoke();
        return outcome.Success ? outcome : Fail("GrabIncomingDonations", outcome);
    }

    async Task<AsyncResult> Grab(List<IncomingDonation> listed)
    {
        if (await core.Saves.ForceSaveAsync() is { Success: false } unsaved)
            return unsaved;
        var answers = await Task.WhenAll(
            listed
                .Select(donation => donation.Id)
                .Chunk(MaxIncomeDonationGrab)
                .Select(ids => core.Connection.GrabIncomingDonations(core.Game.PlayerId, ids))
        );
        return answers.FirstOrDefault(answer => !answer.Success);
    }

    AsyncResult Fail(string what, AsyncResult failure)
    {
        Log.Info(nameof(Warehouse), $"{what}: {failure.ErrorCode}; {failure.ErrorMessage}");
        invalidateTime = 0;
        return refused;
    }
}
