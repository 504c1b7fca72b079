/*
 * Runs the season page on top of the base info block. SetUp prepares one flame per possible attack
 * and wires the attack button, UpdateViews redraws battles, counter and countdown from the pass,
 * and Update watches for the end. When IsOver first holds, the remaining rewards are taken and the
 * views redrawn. Pass has to be a SeasonBattlePassInstance, because Season casts it.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>Adds the season's battles to the column, and ends the page when the season has no more to offer.</summary>
public sealed class SeasonInfoBlockController : InfoBlock
{
    readonly Button attackButton = null!;
    readonly Label attackCounterText = null!;
    readonly Node attackDelayContainer = null!;
    readonly Label attackDelayTimerText = null!;
    readonly Node footlights = null!;
    readonly Node footlight = null!;
    readonly List<Node> flames = [];
    bool hasEnded;

    SeasonBattlePassInstance Season => (SeasonBattlePassInstance)Pass;

    /// <summary>Who has completed every stage without the pass can still buy it until the very end.</summary>
    bool IsOver =>
        Season.IsWithoutLastChance
        || Season.IsComplete && (Season.Purchased ? Season.GetSecondsToEnd() : Season.GetSecondsToFinalEnd()) <= 0;

    protected override Alert CreateInfoAlert() => new BattlePassSeasonInfoAlert(Pass);

    protected override void SetUp()
    {
        base.SetUp();
        // Keeps the first child of each copied footlight, so UpdateViews can put out a flame while
        // its footlight stays in place.
        for (var i = 0; i < Season.MaxAttackCounter; i++)
            flames.Add(footlight.Copy(footlights).Children[0]);
        attackButton.Clicked += () =>
        {
            Season.TryStartAttack();
            Close();
        };
    }

    protected override void UpdateViews()
    {
        base.UpdateViews();
        // When false, both the attack button and the delay timer are hidden; when true, exactly
        // one of them shows.
        var hasBattles = Season is { IsEndTimeActivated: false, IsBattlePassStarted: true };
        descriptionText.Node.Active = Season.Purchased || Season.IsEndTimeActivated;
        attackButton.Node.Active = hasBattles && Season.IsCanStartBattle;
        attackDelayContainer.Active = hasBattles && !Season.IsCanStartBattle;
        attackCounterText.Text = $"{Season.AttackCounter}/{Season.MaxAttackCounter}";
        attackDelayTimerText.Text = DateUtils.BuildHHMMSS(Season.GetSecondsToNextAttack());
        // With 2 of 5 attacks, flames 0 and 1 burn and 2 to 4 are dark.
        foreach (var (index, flame) in flames.Index())
            flame.Active = index < Season.AttackCounter;
    }

    protected override void Update()
    {
        base.Update();
        if (hasEnded || !IsOver)
            return;
        // Set before the rewards are taken, so later updates return early and the ending runs
        // once.
        hasEnded = true;
        TakeAllReward();
        UpdateViews();
    }
}
