/*
 * Runs the figures of a ProvingGround one after another and compares what came of them with a
 * fixed list of expected lines. The test walks ground.Figures, hands each figure to Try, sets its
 * name and a colon before the answer and compares the whole sequence with Proofs, split into
 * lines. One ground serves all the figures, so an earlier one can influence a later one, and their
 * order is part of what is checked. A figure that is added, renamed, moved or dropped needs the
 * same change in Proofs.
 */
namespace Vendral.Game.Tests.Battle;

/// <summary>
/// The lines of Proofs must match to the character: name, colon, space, then the events with commas
/// between them. "halve: foe -50" passes only if Figures yields "halve" at that place and Try
/// answers "foe -50". The closing quotes set the indentation that is stripped, so a line begins at
/// its name, and no line break follows the last one.
/// </summary>
public sealed class ProvingTests
{
    /// <summary>
    /// One figure for each thing that authors can name, and what comes of it on the proving ground. One whose line is
    /// empty is right to do nothing. Whom "anybody" meets may change with each new figure before it.
    /// </summary>
    const string Proofs = """
        sweep: foe -10, mage -10
        breathe: foe -10, mage -10
        stamp: foe -10, stray -10, rocks -10
        halve: foe -50
        wait: sounds/spring is heard, foe -10
        shove: foe at 3
        equip: foe armour 7
        strip: mage power *0.9
        swing: foe -10
        swing_somehow: sounds/spring is heard
        flash: effect at 2 0, effect at 0 0, effect at 2 0, effect is gone x3
        earn: Battle 5 is shown, Battle 3 drops, iron +5
        brew: mana +3
        gather: kid at -1 0, kid at 1 0
        enchant: foe is dead, Tin Guard at 2 0, Tin Guard is gone, foe is gone
        from_rest: foe -10 x2
        within_reach: hero at 1, foe -10 x2
        in_clear_sight: foe -10 x2
        one_kid_at_a_time: kid at -1 0, kid -5, kid is dead, kid is gone, kid at -1 0
        with_mana: foe -10
        against_many: foe -10 x2
        mute: foe is muted, foe is not muted
        lull: foe is asleep, foe is not asleep
        rust: foe armour -50, foe armour 0
        confuse: foe magic armour -50, foe magic armour 0
        slow: foe speed *0.5, foe speed *2
        weaken: foe power *0.5, foe power *2
        burn: foe -5
        paint: foe is coloured, foe is not coloured
        win_over: foe is ours, foe is not ours
        jeer: sounds/spring is heard
        hurry_units: friend cooldown *0.5, friend cooldown *2
        hurry_towers: friend cooldown *0.5, friend cooldown *2
        arm_towers: friend power *1.5, friend power *0.7
        fortify_towers: friend +50, friend full health *1.5, friend full health *0.7
        repair_towers: friend +50
        lead: friend +50, friend full health *1.5, friend power *1.5, hero -100, friend full health *0.7, friend power *0.7, hero is dead, hero is gone
        hurry_castle: our castle cooldown *0.5, hero -100, our castle cooldown *2, hero is dead, hero is gone
        lengthen_shots: our castle range *1.5, hero -100, our castle range *0.7, hero is dead, hero is gone
        mend_castle: our castle regeneration *1.5, hero -100, our castle regeneration *0.7, hero is dead, hero is gone
        thorns: our castle returns 0.5, hero -100, our castle returns 0, hero is dead, hero is gone
        call_heroes_back: our castle hero time *0.5, hero -100, our castle hero time *2, hero is dead, hero is gone
        more_mana: mana regeneration *1.5, hero -100, mana regeneration *0.7, hero is dead, hero is gone
        room_for_mana: mana +5, mana room *1.5, hero -100, mana room *0.7, hero is dead, hero is gone
        friends: friend -10, our castle -10, hero -10
        others: foe -10, mage -10, stray -10, friend -10, rocks -10, our castle -10, their castle -10
        the_living: foe -10, mage -10, stray -10, friend -10, rocks -10, our castle -10, their castle -10, hero -10
        same_lane: foe -10, mage -10, friend -10, our castle -10, their castle -10, hero -10
        castles: their castle -10
        our_castle: our castle -10
        no_castles: foe -10, mage -10, stray -10, friend -10, rocks -10, hero -10
        summoned: stray -10
        magicians: mage -10
        strengthened: mage -10
        obstacles: rocks -10
        in_the_oval: foe -10, mage -10, friend -10, rocks -10, hero -10
        approach: hero at 1
        guard_the_castle: hero at -1, hero at -2
        march: hero at 1, hero at 2, hero is dead
        the_farthest: mage -10
        the_weakest: mage -10
        who_reaches_farthest: mage -10
        anybody: mage -10
        straight: shot at 0 0, foe -10, shot is gone
        lob: shot at 0 0, foe -10, shot is gone
        from_near: shot at 0 0, foe -10, shot is gone
        from_above: shot at 0 6, foe -10, shot is gone
        stuck: shot at 0 0, foe -10
        cluster: shot at 0 0 x2, foe -10, shot is gone x2
        satellite: shot at 0 0, shot turns x3
        lightning: sounds/thunder is heard, shot at 0 -0, effect at 0 -0, sounds/thunder is heard, shot at 2 0, effect at 2 0, foe -10, shot is gone, mage -5, shot is gone, effect is gone x2
        every_second: foe -10 x2
        every_second_soon: foe -10 x3
        once: foe -10
        once_a_battle: foe -10
        in_battle: foe -10 x2
        against_three: foe -10 x2
        against_four:
        against_newcomers: foe -10, mage -10, stray -10, rocks -10, their castle -10
        when_weak: foe -10 x2
        when_the_castle_is_weak: foe -10 x2
        after_death: hero -100, hero is dead, foe -10, hero is gone
        hit_back: foe -10 x4
        blow_by_blow: foe -10, friend +10, foe -10, friend +10
        when_tapped: mage -10
        when_opened: foe -44 x2
        """;

    /// <summary>
    /// One fact covers the list because it is compared as a sequence: a figure without a line, or a
    /// line without a figure, fails it just as a wrong outcome does.
    /// </summary>
    [Fact]
    public void Everything_that_authors_can_name_does_its_work()
    {
        // Has to live until the assertion is over: Select is lazy, so Try still runs while the
        // sequence is being read.
        using var ground = new ProvingGround();
        // For against_four an empty answer gives "against_four: ", and TrimEnd takes off the space
        // so that it equals a line ending at the colon. The split is on a bare line feed, and a
        // raw string keeps the line ends of its source, so this text must be saved with line feeds
        // alone.
        Assert.Equal(Proofs.Split('\n'), ground.Figures.Select(f => $"{f}: {ground.Try(f)}".TrimEnd()));
    }
}
