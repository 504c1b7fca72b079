/*
 * Asks a question with two answers and styles the popup by the kind of question. UpdateView fills
 * in the texts and then the looks that the configuration has for the type; either button goes
 * through Answer with the matching handler, and closing counts as the cancel button. The
 * controller outlives its question: ProcessShow switches the node on, and Hidden switches it off
 * and gives the controller back to the alerts feature.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>How grave a question is; it decides the colours.</summary>
public enum AlertType
{
    Positive,
    Negative,
    Destructive,
    UserBuyBadge,
}

/// <summary>A question with two answers. Its texts are keys of the localisation.</summary>
public sealed class YesNoAlert(
    AlertType type,
    string header,
    string message,
    string actionButtonText,
    string cancelButtonText,
    Block? actionHandler = null,
    Block? cancelHandler = null
) : Alert
{
    public AlertType Type => type;
    public string Header => header;
    public string Message => message;

    /// <summary>Stand in the message for {0}, {1}, …</summary>
    public string[] MessageValues { get; init; } = [];
    public string ActionButtonText => actionButtonText;
    public string CancelButtonText => cancelButtonText;
    public Block? ActionHandler => actionHandler;
    public Block? CancelHandler => cancelHandler;
}

/// <summary>It is kept for the next question.</summary>
public sealed class YesNoAlertController : SlidingAlertController<YesNoAlert>
{
    readonly Label header = null!;
    readonly Label message = null!;
    readonly Label okButtonText = null!;
    readonly Label cancelButtonText = null!;
    readonly Button okButton = null!;
    readonly Button cancelButton = null!;

    protected override float SlideTime => .2f;
    /// <summary>
    /// The base then returns the alert as soon as hiding begins, so Hidden has no need to do it.
    /// </summary>
    protected override bool ReturnsAtOnce => true;

    protected override void Created()
    {
        base.Created();
        okButton.Clicked += () => Answer(alert => alert.ActionHandler.SafeInvoke());
        cancelButton.Clicked += ProcessClose;
    }

    protected override void UpdateView(YesNoAlert alert)
    {
        header.Localize(alert.Header);
        message.Localize(alert.Message, data: alert.MessageValues);
        okButtonText.Localize(alert.ActionButtonText);
        cancelButtonText.Localize(alert.CancelButtonText);
        // The texts are set by now, so a type without looks still shows its question, in the
        // colours that are there already.
        if (Alerts.Needed().Config.AlertsParams.ViewDataByType(alert.Type) is not { } looks)
            return;
        (header.Colour, message.Colour) = (looks.HeaderColor, looks.TextColor);
        (okButtonText.Colour, cancelButtonText.Colour) = (looks.OkButtonTextColor, looks.CancelButtonTextColor);
        window.Look = Styles.Get(looks.BackgroundName);
        okButton.Node.Need<Panel>().Style = Styles.Get(looks.ButtonSpriteName);
        okButtonText.Style = Styles.Text(looks.ButtonSpriteName);
    }

    protected override void ProcessClose() => Answer(alert => alert.CancelHandler.SafeInvoke());

    protected override void ProcessShow()
    {
        // Hidden left the node inactive when the controller was last used.
        Node.Active = true;
        base.ProcessShow();
    }

    /// <summary>
    /// Leaves out base.Hidden, which would return the alert a second time and destroy the node that
    /// the next question needs.
    /// </summary>
    protected override void Hidden()
    {
        Node.Active = false;
        Alerts?.ReturnController(this);
    }
}
