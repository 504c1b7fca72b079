using R3;
using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;
using Vendral.GameCore;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Panels;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Chat.Global;

/// <summary>The page on which the players of all clans talk.</summary>
public sealed class GlobalChatPanel : ClanPanel
{
    readonly TopBar topBar = null!;
    readonly GlobalChatFeedController feed = null!;
    readonly LoaderController loader = null!;
    readonly ErrorController error = null!;
    readonly GlobalChatBuyController globalChatBuyController = null!;
    readonly Node contentArea = null!;
    readonly AddressableSpriteView backgroundImage = null!;

    /// <summary>Of a narrow screen, which has a cross of its own while nothing is typed.</summary>
    readonly HeaderController? headerController;

    /// <summary>One who has skipped the introduction gets its free messages before he is asked to pay.</summary>
    public void OfferMessages()
    {
        if (Core.State.GlobalChat.Needed().Introduced)
            globalChatBuyController.OpenPanel();
        else
            FragmentsSystem.Needed().ShowFragment(ClanFragmentKind.GlobalChatIntroduce);
    }

    protected override void InjectFinished()
    {
        base.InjectFinished();
        if (VNGC.AppSettings.Screen.TargetOrientation.IsLandscape())
            backgroundImage.SetSprite(Configuration.GlobalChatConfiguration.LandscapeBackground);
        feed.Inject(ContextController, FragmentsSystem.Needed(), loader);
        feed.FeedLoadFailed += () => error.Show(VNGC.Localization.Get("CLANS_ERROR_COMMON_DESCRIPTION"), Retry);
        topBar.CloseRequested += () => CloseRequest();
    }

    protected override void Show(bool notify)
    {
        base.Show(notify);
        feed.Show();
    }

    protected override void Started()
    {
        if (!Core.State.GlobalChat.Needed().Introduced)
            OfferMessages();
        Own(KeyboardUtility.Current.HeightRatio.Skip(1).Subscribe(OnKeyboardRatioChanged));
    }

    /// <summary>A page over the chat looks after its own fields.</summary>
    void OnKeyboardRatioChanged(float heightRatio)
    {
        var isCovered = fragmentsController.Needed().FragmentsCount > 0;
        var offset = KeyboardUtility.Lift(contentArea, isCovered ? 0 : heightRatio, coverable: 0, transitionStep);
        if (VNGC.AppSettings.Screen.TargetOrientation.IsPortrait())
            headerController?.UpdateActualButton(offset);
    }

    void Retry()
    {
        error.Hide();
        feed.Show();
    }
}

/// <summary>The rules of the house, once. Agreeing brings the first messages.</summary>
public sealed class GlobalChatIntroduceFragment : ClanFragment
{
    readonly Button agreeButton = null!;
    readonly Label giftText = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.GlobalChatIntroduce;

    protected override void Started()
    {
        base.Started();
        var globalChat = Core.State.GlobalChat.Needed();
        giftText.Localize("GLOBAL_CHAT_INTRO_GIFT", data: $"{globalChat.Config.IntroduceFreeMessages}");
        agreeButton.Clicked += () =>
        {
            globalChat.SetIntroduced();
            CloseRequest();
        };
    }
}

sealed class GlobalChatScreens : ISubjectScreens
{
    public void AddTo(ScreenTables tables)
    {
        tables.Panel<GlobalChatPanel>("ui/clans/chat/GlobalChat", ShownFlag.Untouched);
        tables.Fragment<GlobalChatIntroduceFragment>(
            ClanFragmentKind.GlobalChatIntroduce,
            "ui/clans/chat/GlobalIntroduction"
        );
        tables.GlobalMessage<GlobalMessage>(GlobalChatFeedItemType.GlobalMessage, "ui/clans/chat/GlobalMessage");
        tables.GlobalMessage<GlobalClanMessage>(
            GlobalChatFeedItemType.ClanMessage,
            "ui/clans/chat/GlobalClanMessage",
            when: item => !item.ClanDeleted
        );
    }
}

public static class GlobalChatOpenings
{
    public static void ShowGlobalChat(this ClanCore core) =>
        ClanPanelsController.Current.OpenClanPanel<GlobalChatPanel>();
}
