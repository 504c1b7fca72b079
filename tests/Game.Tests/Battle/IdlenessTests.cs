/*
 * Puts a figure into a QuietBattle, disturbs it at an awkward moment, and then looks in
 * battle.Blows for hits that came from it. Run lets the battle go on for a time, and a condition
 * given to it names what is waited for. The order of steps is the point of each test: the
 * disturbance has to fall into the state that the waits before it have brought about. Where
 * earlier hits are possible, Blows is cleared before the last wait, so that only later ones count.
 */
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Views;

namespace Vendral.Game.Tests.Battle;

/// <summary>A figure that can hit somebody does so, whatever happened to it before.</summary>
public sealed class IdlenessTests
{
    [Fact]
    public void The_drum_major_fights_on_when_his_last_friend_falls_while_he_is_silenced()
    {
        using var battle = new QuietBattle();
        var drummer = battle.Play("units/drummer", true, battle.Middle);
        var friend = battle.Dummy(true, battle.Middle - Vector2.UnitX);
        battle.Dummy(false, battle.Middle + Vector2.UnitX);
        battle.Run(4);
        var (mute, effect) = (new MuteEffectTask(), battle.World.New());
        mute.Apply(drummer, default, default, effect, battle.World);
        // by now he is ready to drum for him
        battle.Run(2.5f);
        // The friend falls while the mute still holds, and the mute ends half a second later, so
        // the drummer comes back to a friend who is no longer there to drum for.
        friend.Get<DeadTag>();
        battle.Run(0.5f);
        // Revoke gets the same effect entity that Apply got, as that entity stands for this one
        // mute.
        mute.Revoke(drummer, default, default, effect, battle.World);
        battle.Blows.Clear();

        battle.Run(3);

        Assert.Contains(battle.Blows, blow => blow.From == drummer);
    }

    [Fact]
    public void Whose_star_is_clicked_as_the_last_enemy_falls_fights_on_and_gets_the_star_back()
    {
        using var battle = new QuietBattle();
        var rime = battle.Play("units/rime", true, battle.Point(4));
        // With a million health the figure outlasts the long waits below.
        rime.Set(new Health(1e6f));
        var (figure, ultimate) = (
            ((UnitView)rime.Get<UnitController>().View!).Figure,
            rime.Get<Skills>().UltimateSkill
        );
        var foe = battle.Dummy(false, battle.Point(4) + new Vector2(2, 0));
        battle.Run(20, () => figure.CanActivateManualSkill(battle.World));
        foe.Get<DeadTag>();
        // The star was ready while the foe stood. Waiting until the ultimate has no targets makes
        // sure that the click comes with nobody left to hit.
        battle.Run(1, () => !ultimate.Get<Targets>().Any());
        figure.ActivateManualSkill(rime.Get<Position>(), QuietBattle.Lane);
        battle.Blows.Clear();

        battle.Run(20, () => battle.Blows.Exists(blow => blow.From == rime));
        Assert.Contains(battle.Blows, blow => blow.From == rime);

        // A new enemy gives the ultimate a target again, so the last check shows that the click in
        // vain did not use up the star.
        battle.Dummy(false, battle.Point(4));
        battle.Run(3, () => ultimate.Get<Targets>().Any());
        Assert.True(figure.CanActivateManualSkill(battle.World));
    }

    [Theory]
    [InlineData("units/finch", 2)]
    [InlineData("units/post", 2)]
    [InlineData(null, 4)]
    public void Who_does_not_shoot_into_fog_waits_for_his_target(string? shooter, float near)
    {
        using var battle = new QuietBattle();
        var owner = shooter == null ? battle.Castle : battle.Play(shooter, true, battle.Middle);
        var place = owner.Get<Position>().Value;
        var hidden = battle.Dummy(false, place + new Vector2(near, 0));
        hidden.Get<InFogTag>();
        // This one is in plain sight, two further on. The check below allows no blow at it either:
        // the shooter has to wait, not pass over the hidden one.
        battle.Dummy(false, place + new Vector2(near + 2, 0));
        battle.Run(6);
        Assert.DoesNotContain(battle.Blows, blow => blow.From == owner);

        hidden.Remove<InFogTag>();
        battle.Run(3);

        Assert.Contains(battle.Blows, blow => blow.From == owner && blow.To == hidden);
    }
}
