using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Alerts;

/// <summary>
/// Says that something failed; its one button tries again. Without a handler there is no way out of it. The texts are
/// shown as they stand.
/// </summary>
public sealed class ErrorAlert(string title, string desc, string button, Block? acceptHandler, long code = 0) : Alert
{
    const string DescWithCodeFormat = "{0}\n\n(Error: {1})";

    public string Title => title;
    public string Desc { get; } = code == 0 ? desc : string.Format(DescWithCodeFormat, desc, code);
    public string Button => button;
    public Block? AcceptHandler => acceptHandler;

    /// <summary>Nothing is tried again: it only wants to be read, and closes by Escape, too.</summary>
    public bool IsNews { get; init; }
}

public sealed class ErrorAlertController : FadingAlertController<ErrorAlert>
{
    readonly Label headerText = null!;
    readonly Label descriptionText = null!;
    readonly Label acceptButtonText = null!;
    readonly Button acceptButton = null!;

    protected override void Created()
    {
        base.Created();
        acceptButton.Clicked += Accept;
    }

    protected override void UpdateView(ErrorAlert alert)
    {
        headerText.Text = alert.Title;
        descriptionText.Text = alert.Desc;
        acceptButtonText.Text = alert.Button;
        acceptButton.Node.Active = alert.AcceptHandler != null;
    }

    protected override void ProcessClose()
    {
        if (Alert is { IsNews: true })
            Accept();
    }

    void Accept() => Answer(alert => alert.AcceptHandler.SafeInvoke());
}
