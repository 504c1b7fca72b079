using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>A boss's entrance: his name is let down on a banner, and for as long as he stands his health hangs over the stage.</summary>
public sealed class BossContainer : Component
{
    /// <summary>Seconds for which the player looks at a fallen boss and at what he left.</summary>
    const float FallTime = 3;

    readonly Banner banner = null!;
    readonly Node bar = null!;
    readonly HealthContainer health = null!;
    readonly Label bossName = null!;
    Filter? bosses;
    Entity boss;
    double lastSeen;

    /// <summary>He is on the stage.</summary>
    public bool IsShown => bar.Active;

    /// <summary>He is about to be announced, or his banner still hangs there: nothing else may cover the stage.</summary>
    public bool IsEntering => banner.Node.Active || bosses is { Count: > 0 } && bosses.First != boss;

    public bool HasJustFallen => !IsShown && Loop.Real.Now - lastSeen < FallTime;

    /// <summary>For each battle.</summary>
    public void Init(World world)
    {
        bosses = world.Filter(
            [typeof(BossTag), typeof(AITag), typeof(UnitController), typeof(Health)],
            typeof(DeadTag)
        );
        (boss, bar.Active, lastSeen) = (default, false, double.NegativeInfinity);
        banner.Hide();
    }

    protected override void LateUpdate()
    {
        // he may come at the same moment as "Encore!", which then has the word
        if (bosses == null || DI.Need<BattleManager>().IsPausing)
            return;
        bar.Active = bosses.Count > 0;
        if (IsShown)
            lastSeen = Loop.Real.Now;
        if (bosses.Count > 0 && bosses.First != boss)
            Announce(boss = bosses.First);
    }

    void Announce(Entity newcomer)
    {
        var words = HeroCard.Find(newcomer.Get<UnitData>().UnitInfo.Id).Needed().Description;
        bossName.Localize(words.TitleKey.Needed());
        health.Init(bosses.Needed());
        banner.Show(words.TitleKey.Needed(), words.DescriptionKey.Needed());
    }
}
