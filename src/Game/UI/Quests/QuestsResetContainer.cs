/*
 * Shows a button that resets the quests of a period once an advertisement has succeeded.
 * QuestsTabItem sets Period and calls UpdateView each frame, which shows or hides the node as the
 * manager allows. Period is read at the moment of success, so the reset goes to the tab that is
 * open then.
 */
using R3;
using Vendral.Game.Data;
using Vendral.Game.Quests;
using Vendral.Game.UI.Ads;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Quests;

/// <summary>Offers new quests of a period for an advertisement, whenever that is allowed.</summary>
public sealed class QuestsResetContainer : Component
{
    readonly AdsButton adsButton = null!;
    readonly LazyInject<QuestsManager> quests = new();
    TipsAnimationContainer? tips;

    public QuestPeriodType Period { get; set; }

    public void Init(TipsAnimationContainer tips, CompositeDisposable disp)
    {
        this.tips = tips;
        adsButton.Init<QuestsResetContainer>(tips);
        adsButton.OnSuccess.Subscribe(_ => quests.Value.ResetQuestsByAds(Period)).AddTo(disp);
    }

    public void UpdateView()
    {
        // Equal means that nothing has changed, so the button is set up again only when it comes
        // into view and not in each frame.
        if (Node.Active == quests.Value.IsAvailableResetAds(Period))
            return;
        Node.Active = !Node.Active;
        if (Node.Active)
            adsButton.Init<QuestsResetContainer>(tips);
    }
}
