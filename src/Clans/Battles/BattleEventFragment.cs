using Vendral.Clans.Core;
using Vendral.Clans.Events;
using Vendral.Clans.Kit;
using Vendral.Clans.Members;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Battles;

/// <summary>The clan battle: how the clans stand, what each place wins, and who has won for the player's clan.</summary>
public sealed class BattleEventFragment : ClanFragment
{
    readonly BattleClock clock = null!;
    readonly Label chaseText = null!;
    readonly PrizeRow[] placePrizes = [];
    readonly StandingsList standings = null!;
    readonly Node noStandingsNote = null!;
    readonly Node members = null!;
    readonly Node memberTemplate = null!;
    readonly Node noMembersNote = null!;
    readonly BattleRewards rewards = null!;

    /// <summary>None in a game without clan events, whose page stays empty.</summary>
    [Optional]
    BattleEvent battleEvent = null!;
    CardState shownState;

    /// <summary>The standings are still those that he knows, or on their way from there.</summary>
    bool isLookingBack;

    public override ClanFragmentKind Kind => ClanFragmentKind.BattleEvent;

    protected override void Started()
    {
        base.Started();
        if (Core.State.EventsCore is not { } events)
        {
            clock.Node.Active = rewards.Node.Active = chaseText.Node.Active = false;
            return;
        }
        battleEvent = events.Get<BattleEvent>();
        battleEvent.OnSynchronizeFinished += OnEventSynchronized;
        standings.Selected += clan => FragmentsSystem.ShowClanInfo(clan);
        rewards.Taken += ShowBattle;
        foreach (var (prizes, row) in Core.Params.Events.Battle.ClanPrizes.Zip(placePrizes))
            row.Show(prizes);
        LookBack();
        if (battleEvent.Battle == null)
            ShowLoader();
        else
            ShowBattle();
        Synchronize();
    }

    protected override void Update()
    {
        if (battleEvent != null && battleEvent.State != shownState)
            ShowBattle();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        battleEvent?.OnSynchronizeFinished -= OnEventSynchronized;
    }

    void Synchronize() => battleEvent.SynchronizeBattle(force: true).Forget();

    void OnEventSynchronized()
    {
        HideLoader();
        if (battleEvent is { Battle: null, IsSynchronizeSuccess: false })
            ShowError(Synchronize);
        else
            ShowBattle();
    }

    void ShowBattle()
    {
        shownState = battleEvent.State;
        // he may leave the clan on a page over this one, or be sent away
        if (!Core.State.Role.IsClanMember())
        {
            CloseRequest();
            return;
        }
        clock.Show(battleEvent);
        noStandingsNote.Active = battleEvent.Standings.Count == 0;
        if (!isLookingBack)
        {
            ShowStandings();
            ShowChase();
        }
        members.Fill(
            battleEvent.LeaderTop.Index(),
            memberTemplate,
            (row, member) => row.Need<BattleMemberRow>().Show(member.Item, member.Index + 1, FragmentsSystem)
        );
        noMembersNote.Active = battleEvent.LeaderTop.Count == 0;
        rewards.Show(battleEvent);
    }

    /// <summary>
    /// Begins with the standings as the player last saw them, so that he sees his clan overtake the others.
    /// </summary>
    void LookBack()
    {
        if (battleEvent.Battle?.SeenClansData is not [_, ..] seen)
            return;
        isLookingBack = true;
        chaseText.Node.Active = false;
        standings.Show(seen);
        Tween.Later(this, StandingsList.MoveTime, ShowStandings).On(Loop.Real);
        Tween.Later(this, StandingsList.MoveTime * 2, EndLook).On(Loop.Real);

        void EndLook()
        {
            isLookingBack = false;
            ShowBattle();
        }
    }

    void ShowStandings()
    {
        standings.Show(battleEvent.Standings);
        battleEvent.Battle?.SeenClansData = battleEvent.Standings;
    }

    /// <summary>How far it is to the next place.</summary>
    void ShowChase()
    {
        var clans = battleEvent.Standings;
        var place = battleEvent.Battle?.PlaceOf(Core.State.Clan?.Id) ?? 0;
        chaseText.Node.Active = place > 0 && clans.Count > 1 && shownState == CardState.InBattle;
        if (!chaseText.Node.Active)
            return;
        var own = clans[place - 1].Score;
        if (place == 1)
            chaseText.Localize("CLANS_BATTLE_LEAD", data: $"{own - clans[1].Score}");
        else
            chaseText.Localize("CLANS_BATTLE_CHASE", data: [$"{clans[place - 2].Score - own + 1}", $"{place - 1}"]);
    }
}

/// <summary>A member who has won for his clan.</summary>
public sealed class BattleMemberRow : Component
{
    readonly PersonBlock person = null!;
    readonly Node ownMark = null!;
    readonly Label placeText = null!;
    readonly Label scoreText = null!;
    readonly PrizeRow prizes = null!;
    readonly ProfilePingController ping = null!;

    public void Show(ClanUser user, int place, FragmentsSystem pages)
    {
        var core = ClanCore.Current;
        var clan = core.State.Clan.Needed();
        person.Show(user.Id);
        ownMark.Active = core.State.IsCurrentUser(user);
        placeText.Text = $"{place}";
        scoreText.Text = $"{user.BattleScore}";
        prizes.Show(core.Params.Events.Battle.PersonalPrizes.ElementAtOrDefault(place - 1));
        ping.UpdateView(person.Profile.Needed(), clan);
        Node.Need<Button>().Clicked += () => pages.ShowPlayerInfo(user.Id, clan: clan);
    }
}
