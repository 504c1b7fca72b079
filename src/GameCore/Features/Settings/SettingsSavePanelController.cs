using Vendral.GameCore.Core;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.Settings;

/// <summary>Tells whether the game is saved in the cloud, and offers to connect again.</summary>
public sealed class SettingsSavePanelController : Component, IAppResumeListener
{
    readonly Node savedPanel = null!;
    readonly Button reconnectButton = null!;

    public int Priority => 0;

    static SaveFeature Save => VNGC.Features.Need<SaveFeature>();

    public void OnAppResumed() => OpenPanels();

    protected override void Created() => reconnectButton.Clicked += () => Reconnect().Forget();

    protected override void Enabled()
    {
        VNGC.AppEvents.AddAppResumeListener(this);
        OpenPanels();
    }

    protected override void Disabled() => VNGC.AppEvents.RemoveAppResumeListener(this);

    void OpenPanels() => (savedPanel.Active, reconnectButton.Node.Active) = (Save.CloudConnected, !Save.CloudConnected);

    async Task Reconnect()
    {
        await Save.RestoreCloudConnection();
        if (!Gone)
            OpenPanels();
    }
}
