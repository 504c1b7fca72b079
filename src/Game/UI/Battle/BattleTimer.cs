using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using BattleClock = Vendral.Game.Battle.Systems.BattleTimer;

namespace Vendral.Game.UI.Battle;

/// <summary>Counts down to sudden death, and announces it and the mana rush before it.</summary>
public sealed class BattleTimer : Component
{
    readonly Label timer = null!;
    readonly Banner manaRush = null!;
    readonly Banner suddenDeath = null!;

    /// <summary>Of the clock, from the mana rush on.</summary>
    readonly Colour lateColour;

    readonly Subject onStartManaRush = new();
    readonly LazyInject<MapsDataConfig> config = new();
    Filter? filter;
    int shown;

    public Observable<Unit> OnStartManaRush => onStartManaRush;

    /// <summary>One of its banners hangs over the stage.</summary>
    public bool IsAnnouncing => manaRush.Node.Active || suddenDeath.Node.Active;

    public void Init(World world)
    {
        filter = world.Filter([typeof(BattleClock)]);
        manaRush.Hide();
        suddenDeath.Hide();
        timer.Colour = Colour.White;
        shown = -1;
        Show(0);
    }

    protected override void LateUpdate()
    {
        if (filter is not { Count: > 0 })
            return;
        ref var clock = ref filter.First.Get<BattleClock>();
        Show(clock.ElapsedTime);
        // "Encore!" may come at the same moment, and then has the word
        if (DI.Need<BattleManager>().IsPausing)
            return;
        if (clock is { IsManaRushMode: true, ShowedIsManaRush: false })
        {
            clock.ShowedIsManaRush = true;
            timer.Colour = lateColour;
            manaRush.Show("BATTLE_MANA_RUSH", "BATTLE_MANA_RUSH_DESC");
            onStartManaRush.OnNext();
        }
        if (clock is { IsSuddenDeathMode: true, ShowedIsSuddenDeath: false })
        {
            clock.ShowedIsSuddenDeath = true;
            suddenDeath.Show("BATTLE_SUDDEN_DEATH", "BATTLE_SUDDEN_DEATH_DESC");
        }
    }

    void Show(float elapsed)
    {
        var left = (int)Math.Max(0, config.Value.SuddenDeathTime - elapsed);
        if (left != shown)
            timer.Text = DateUtils.SecondsToMMSS(left);
        shown = left;
    }
}

/// <summary>News that is let down on strings and hangs over the stage for four seconds of the battle.</summary>
public sealed class Banner : Component
{
    const float ShowTime = 4;
    const float Swing = .35f;

    /// <summary>Where it hangs, below its anchor; out of sight it is as far above.</summary>
    readonly float drop;
    readonly SfxKey sound = new();
    readonly Label title = null!;
    readonly Label words = null!;

    /// <summary>In place of the one that hangs there.</summary>
    public void Show(string titleKey, string wordsKey)
    {
        foreach (var other in Node.Above<BattleCanvas>().Needed().Node.Below<Banner>())
            other.Hide();
        Node.Active = true;
        title.Localize(titleKey);
        words.Localize(wordsKey);
        Node.Place = new(0, drop);
        Feedback.Play(sound);
        new Sequence(this)
            .Then(Node.MoveY(-drop, Swing).Ease(Ease.OutBack))
            .Then(ShowTime - 2 * Swing)
            .Then(Node.MoveY(drop, Swing).Ease(Ease.InQuad))
            .OnEnd(Hide);
    }

    public void Hide()
    {
        Tween.Stop(this);
        Node.Active = false;
    }
}
