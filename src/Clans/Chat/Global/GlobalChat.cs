using System.Text.Json.Nodes;
using Vendral.Clans.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.Persistence;

namespace Vendral.Clans.Chat.Global;

/// <summary>Rations what a player writes to all others: by a pause for everybody, and by a count unless he subscribes.</summary>
public sealed class GlobalChat : ClanModule
{
    readonly ClanCore core;
    int textMessagesSentCount;
    int clanMessagesSentCount;

    public GlobalChat(ClanCore core)
    {
        this.core = core;
        core.OnMessageSent += OnMessageSent;
    }

    public override string SaveKey => "glbcht";

    public GlobalChatConfig Config => core.Params.GlobalChat;
    public bool Introduced { get; private set; }
    public int MessagesCount { get; private set; }

    /// <summary>In unix seconds.</summary>
    public long NextMessageTime { get; private set; }

    public bool HasSubscription => core.Game.HasSubscription;
    public bool HasMessages => HasSubscription || MessagesCount > 0;

    /// <summary>He may write at 0 and below.</summary>
    public long TimeTillNextMessage => TimeModule.TimeTill(NextMessageTime, Config.SendMessageInterval);

    /// <summary>The first time, it brings the free messages.</summary>
    public void SetIntroduced()
    {
        if (Introduced)
            return;
        Introduced = true;
        MessagesCount += Config.IntroduceFreeMessages;
        core.Saves.Save(SavePriority.Important);
    }

    public Task<AsyncResult> TryBuyMessages()
    {
        var crystalsBefore = core.Game.CurrencyAmount;
        return core.Pay(this, Config.BuyMessagesPrice, PlaceOfSpendResources.BuyGlobalMessages, deliver: Deliver);

        void Deliver()
        {
            core.Analytics.OnBoughtMessagesForChat(crystalsBefore);
            MessagesCount += Config.BuyMessagesCount;
        }
    }

    public override JsonNode ToJson() =>
        new JsonObject
        {
            ["msg_cnt"] = MessagesCount,
            ["nxt_msg_time"] = NextMessageTime,
            ["intrdc"] = Introduced,
            ["txt_mssgs_snt_cnt"] = textMessagesSentCount,
            ["cln_mssgs_snt_cnt"] = clanMessagesSentCount,
        };

    public override void FromJson(JsonNode data)
    {
        MessagesCount = data.Int("msg_cnt");
        NextMessageTime = data.Long("nxt_msg_time");
        Introduced = data.Bool("intrdc");
        textMessagesSentCount = data.Int("txt_mssgs_snt_cnt");
        clanMessagesSentCount = data.Int("cln_mssgs_snt_cnt");
    }

    void OnMessageSent(SentMessageKind kind)
    {
        if (kind == SentMessageKind.Clan)
            return;
        if (!HasSubscription)
            MessagesCount--;
        NextMessageTime = TimeModule.ActualTime + Config.SendMessageInterval;
        if (kind == SentMessageKind.Global)
            core.Analytics.AddGlobalMessagesCountToUserProfile(++textMessagesSentCount);
        else
            core.Analytics.AddGlobalClanMessagesCountToUserProfile(++clanMessagesSentCount);
        core.Saves.Save(SavePriority.Important);
    }
}

public sealed class GlobalChatConfig
{
    /// <summary>In seconds.</summary>
    public int SendMessageInterval { get; init; }
    public int IntroduceFreeMessages { get; init; }
    public int BuyMessagesCount { get; init; }

    /// <summary>In crystals.</summary>
    public int BuyMessagesPrice { get; init; }
}

sealed class GlobalChatFactory : IClanModuleFactory
{
    public ClanModuleKind Kind => ClanModuleKind.GlobalChat;

    public ClanModule Create(ClanCore core) => new GlobalChat(core);
}

public static class GlobalChatExtensions
{
    extension(State state)
    {
        /// <summary>Null when it is switched off.</summary>
        public GlobalChat? GlobalChat => state.ClanModules.Get<GlobalChat>();
    }
}
