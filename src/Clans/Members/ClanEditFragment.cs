/*
 * Edits a draft of a clan and sends it as a new clan or as an update. Prepare decides between the
 * two by the player's role and fills the controls; after that each control's event replaces the
 * draft through Change, which also decides whether the submit button is active. A click checks the
 * name and passes the fitting request to Submit, which on success runs the caller's callback and
 * closes the page. Here oldEdit is the state to compare with, and its being null is what marks a
 * founding.
 */
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Features.Players;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Widgets;
using static Vendral.Clans.Core.ValidateHelper;

namespace Vendral.Clans.Members;

/// <summary>The form that founds a clan, or changes as much of the player's as his role allows.</summary>
public sealed class ClanEditFragment : ClanFragment
{
    /// <summary>So many letters before its limit a field begins to count them.</summary>
    const int CountedLetters = 10;

    readonly Label title = null!;

    /// <summary>Name, description, country and privacy.</summary>
    readonly Node[] leaderSections = [];

    /// <summary>Emblem and the score that is asked for.</summary>
    readonly Node[] moderatorSections = [];
    readonly ErrorInputView nameError = null!;
    readonly Label nameCounter = null!;
    readonly Field descInput = null!;
    readonly Label descCounter = null!;
    readonly IconEditController iconEdit = null!;
    readonly SearchCountrySelector countrySelector = null!;
    readonly Toggle clanPublicToggle = null!;
    readonly Toggle clanPrivateToggle = null!;
    readonly ScoreRequirementEditController scoreEdit = null!;
    readonly ClanEditSubmitControl submitControl = null!;
    readonly Button disbandClanButton = null!;

    Block? onClanCreateOrUpdate;
    Block? onClanDelete;

    /// <summary>Null while a clan is founded.</summary>
    ClanEdit? oldEdit;
    /// <summary>
    /// The draft is replaced by a copy at each change and not altered in place. It may start as the
    /// very object in oldEdit, which therefore keeps the first values.
    /// </summary>
    ClanEdit edit = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.ClanEdit;

    Field NameInput => nameError.Field;

    /// <summary>
    /// The first callback serves founding and saving alike, the second only the disbanding. Both
    /// run after success, just before the page asks to close.
    /// </summary>
    public void Inject(Block? onCreateOrUpdate, Block? onDelete) =>
        (onClanCreateOrUpdate, onClanDelete) = (onCreateOrUpdate, onDelete);

    protected override void Started()
    {
        base.Started();
        // The form is filled before the handlers below are attached, so nothing that the controls
        // raise meanwhile reaches the draft.
        Prepare(Core.State.Role);
        NameInput.Changed += OnNameEdit;
        NameInput.Ended += _ => ShowNameError();
        NameInput.Submitted += _ => Tween.Later(this, 0, () => Input.Focus = descInput.Node).On(Loop.Real);
        descInput.Changed += OnDescEdit;
        // The draft gets a clone, so that further work on the control's icon cannot change what
        // the draft holds.
        iconEdit.OnIconChange += () => Change(edit with { Icon = iconEdit.Icon.Needed().Clone() });
        countrySelector.OnCountryChange += country => Change(edit with { Country = country });
        clanPublicToggle.Changed += isOn => Change(edit with { IsPublic = isOn });
        scoreEdit.OnScoreChanged += () => Change(edit with { JoinRequirement = scoreEdit.Score });
        submitControl.SubmitButton.Clicked += OnSubmitClick;
        disbandClanButton.Clicked += () =>
            VNGC.Features.Alerts().AddAlert(AlertsBuilder.CreateDestroyClanAlert(DisbandClan));
        if (oldEdit == null)
            Input.Focus = NameInput.Node;
    }

    void Prepare(ClanRole role)
    {
        // A player who has merely asked to join has no member's role, so he founds too. For a
        // member the clan must be known, as Needed demands it.
        var isFounding = !role.IsClanMember();
        oldEdit = isFounding ? null : new(Core.Game.PlayerId, Core.State.Clan.Needed());
        edit = oldEdit ?? new(Core.Game.PlayerId) { Country = Core.ProfileCache.LocalPlayer.Country };
        title.Localize(isFounding ? "CLANS_CREATE_CLAN_TITLE" : "CLANS_EDIT_CLAN_TITLE");
        submitControl.Inject(Core, isFounding);
        FillForm();
        // The selector's choice is taken over by hand when founding, since its event has no
        // listener yet and it may differ from the profile's country. When editing, the draft still
        // equals oldEdit, so the submit button starts switched off.
        Change(isFounding ? edit with { Country = countrySelector.Selected } : edit);
        // A founder sees all sections whatever his role. Otherwise each group depends on its own
        // check of the role, and disbanding is offered to an administrator only.
        foreach (var section in leaderSections)
            section.Active = isFounding || role.IsAdministrator();
        foreach (var section in moderatorSections)
            section.Active = isFounding || role.IsModerator();
        disbandClanButton.Node.Active = role.IsAdministrator();
    }

    void FillForm()
    {
        var config = Core.Configuration;
        (NameInput.Limit, NameInput.Text) = (ClanNameMaxLength, edit.Title);
        (descInput.Limit, descInput.Text) = (ClanDescMaxLength, edit.Description ?? "");
        iconEdit.Inject(ClansConfiguration.ClanIcons);
        iconEdit.SetIcon(edit.Icon.Clone());
        (edit.IsPublic ? clanPublicToggle : clanPrivateToggle).SetQuietly(true);
        // The range must come before the score: the setter drops a value outside the range, and
        // until Inject that range is zero to zero.
        scoreEdit.Inject(
            config.MinScoreInviteRequirement,
            config.MaxScoreInviteRequirement,
            config.StepScoreInviteRequirement
        );
        scoreEdit.Score = edit.JoinRequirement;
        countrySelector.Inject(ProfileConfiguration.Current.Countries);
        // the strip of flags needs its width
        Layout.Now();
        countrySelector.Select(edit.Country);
    }

    /// <summary>A name that is still being typed is not called too short.</summary>
    void OnNameEdit(string text)
    {
        // The mark is cleared before Change runs, because Change keeps the button off while it is
        // set.
        nameError.IsError = false;
        CheckLengthAlert(text.Length, ClanNameMaxLength, nameCounter);
        // The counter goes by the text as typed, the draft by the trimmed one, so spaces at the
        // ends use up the limit but are not sent.
        Change(edit with { Title = text.Trim() });
    }

    void OnDescEdit(string text)
    {
        CheckLengthAlert(text.Length, ClanDescMaxLength, descCounter);
        Change(edit with { Description = text });
    }

    /// <summary>
    /// With a limit of 30 the counter is empty up to 19 letters and reads 20/30 from the twentieth.
    /// </summary>
    static void CheckLengthAlert(int length, int maxLength, Label counter) =>
        counter.Text = length < maxLength - CountedLetters ? "" : $"{length}/{maxLength}";

    void Change(ClanEdit changed)
    {
        edit = changed;
        // Going back to the first values switches the button off again. A founding has no oldEdit
        // to equal, so there only a name error can do so.
        submitControl.SetButtonActive(edit != oldEdit && !nameError.IsError);
    }

    /// <summary>Answers whether there is one.</summary>
    bool ShowNameError()
    {
        // An unchanged name is not checked, so a clan whose name would fail the check can still
        // save its other changes. When founding there is no old title, and the name is checked.
        var error = edit.Title == oldEdit?.Title ? null : GetClanNameValidationError(edit.Title);
        nameError.ShowError(error);
        // The draft stays the same; the call only brings the button in line with the error just
        // set.
        Change(edit);
        return error != null;
    }

    void OnSubmitClick()
    {
        // The check is repeated at the click, so the request does not depend on the name field
        // having raised Ended.
        if (ShowNameError())
            return;
        if (oldEdit == null)
            Submit(CreateClan, "Create error", "CLANS_NOTIF_ERROR_CREATE_CLAN", onClanCreateOrUpdate);
        else
            Submit(
                () => Core.UpdateClanRequest(edit),
                "Update error",
                "CLANS_NOTIF_ERROR_UPDATE_CLAN",
                onClanCreateOrUpdate
            );
    }

    /// <summary>An earlier try may have got through without its answer.</summary>
    async Task<AsyncResult> CreateClan()
    {
        // A state that is not validated may hide a clan that already exists, so it is fetched
        // first, and a failure there is reported as the failure to create.
        if (!Core.State.Validated && await Core.Validate() is { Success: false } failure)
            return failure;
        // An administrator's role shows that the clan is there, and no second request to create
        // one is sent.
        return Core.State.Role.IsAdministrator() ? default : await Core.CreateClanRequest(edit);
    }

    void DisbandClan() => Submit(Core.DeleteClan, "Disband error", "CLANS_NOTIF_ERROR_DISBAND_CLAN", onClanDelete);

    /// <summary>A player who would not or could not pay stays at the form: another try would fail alike.</summary>
    void Submit(Func<Task<AsyncResult>> request, string logName, string warning, Block? onDone) =>
        Act(
            request,
            () =>
            {
                onDone.SafeInvoke();
                CloseRequest();
            },
            failure =>
            {
                // A purchase cancelled while founding is reported with a null warning and answered
                // with false. The same while saving keeps its warning and is also answered with
                // false. Any other error keeps its warning and is answered with true.
                var isUnpaid = failure.ErrorCode is GameErrorCodes.PurchaseCanceled or GameErrorCodes.NotEnoughMoney;
                Report(logName, isUnpaid && oldEdit == null ? null : warning)(failure);
                return !isUnpaid;
            }
        );
}

/// <summary>The button that founds or saves a clan, with its price.</summary>
public sealed class ClanEditSubmitControl : ProfileCompleteEditSubmitControl
{
    readonly Label submitButtonTitle = null!;

    public void Inject(ClanCore core, bool isClanCreate)
    {
        submitButtonTitle.Localize(isClanCreate ? "CLANS_CREATE" : "CLANS_SAVE");
        // The inherited Inject takes the price that fits the mode, and the price view is updated
        // after it.
        Inject(core.Game, isClanCreate ? core.Params.CreateClanCost : core.Params.UpdateClanCost);
        UpdatePriceView(paidChanges: true);
    }
}

/// <summary>Steps through the scores that a clan may ask for.</summary>
public sealed class ScoreRequirementEditController : Component
{
    readonly Button prevScoreButton = null!;
    readonly Button nextScoreButton = null!;
    readonly Label selectedScore = null!;

    (double Min, double Max, double Step) range;

    public event Block? OnScoreChanged;

    /// <summary>One outside the range is not taken.</summary>
    public double Score
    {
        get;
        set
        {
            // The old score stays and no event is raised. Taking the present score again does
            // raise it, as there is no test for equality.
            if (value < range.Min || value > range.Max)
                return;
            field = value;
            SetupView();
            OnScoreChanged.SafeInvoke();
        }
    }

    public void Inject(double minScore, double maxScore, double stepScore)
    {
        // The bounds are put in order because Math.Clamp throws when the lower one exceeds the
        // upper.
        range = (Math.Min(minScore, maxScore), Math.Max(minScore, maxScore), stepScore);
        SetupView();
    }

    protected override void Created()
    {
        prevScoreButton.Clicked += () => Score = Math.Clamp(Score - range.Step, range.Min, range.Max);
        // The last step may be shorter: in a range of 0 to 100 with a step of 30, 90 goes to 100,
        // and a step back from there gives 70. Clamping keeps the setter from refusing the value.
        nextScoreButton.Clicked += () => Score = Math.Clamp(Score + range.Step, range.Min, range.Max);
    }

    void SetupView()
    {
        prevScoreButton.Interactable = Score > range.Min;
        nextScoreButton.Interactable = Score < range.Max;
        selectedScore.Text = MemberTexts.Score(Score);
    }
}
