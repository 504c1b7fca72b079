/*
 * Dresses a figure as the given enemy, fills in his texts and grades, and lets him down on strings
 * like a puppet. UpdateInfo is the way in and may be called again for another enemy: it replaces
 * all that was shown and starts the descent afresh.
 */
using Vendral.Game.Meta.Cards;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Collections.Enemies;

/// <summary>An enemy on a small stage, with his name, his line and his grades.</summary>
public sealed class EnemyInfo : Component
{
    const float UsualScale = .65f;

    /// <summary>Giants are drawn higher than that.</summary>
    const float StageHeight = 156;
    const float Flies = 150;
    const float Hover = 12;
    const float Swing = 9;

    readonly SkeletonView skeleton = null!;

    /// <summary>Figure and strings; it turns about the point from which they hang.</summary>
    readonly Node puppet = null!;
    readonly Node strings = null!;
    readonly Label titleText = null!;
    readonly Label descriptionText = null!;
    readonly Label plainText = null!;
    readonly EnemyStatContainer statContainer = null!;

    public void UpdateInfo(KnownEnemy enemy)
    {
        var card = HeroCard.Find(enemy.Key).Needed();
        card.DressAsEnemy(skeleton);
        skeleton.Auto = Loop.Real;
        // The smaller scale wins. A frame 200 high would allow .78 and gets .65; one 312 high gets
        // 156 / 312 = .5. The limit begins to bind above 240.
        skeleton.Node.Scale = new(Math.Min(UsualScale, StageHeight / skeleton.Skeleton.Look.Needed().Frame.Height));
        titleText.Localize(card.Description.TitleKey.Needed());
        descriptionText.Localize(card.Description.DescriptionKey.Needed());
        plainText.Localize(card.Description.PlainKey.Needed());
        statContainer.SetEnemy(enemy.Key);
        LetDown();
    }

    void LetDown()
    {
        // A descent cut short leaves figure and strings midway, so it is stopped first and both
        // are put back before the next begins.
        Tween.Stop(this);
        (puppet.Place, puppet.Angle, strings.Place) = (new(0, Flies), 0, default);
        skeleton.HasShadow = false;
        // Down to just above the floor, a swing, the last step, and only then the shadow; the
        // strings leave alone. About 1.5 seconds in all.
        new Sequence(this)
            .Then(puppet.MoveY(Hover, .35f).Ease(Ease.OutBack))
            .Then(puppet.Punch(Swing, .6f))
            .Then(puppet.MoveY(0, .12f))
            .Then(() => skeleton.HasShadow = true)
            .Then(strings.MoveY(Flies, .4f).Ease(Ease.InQuad))
            .On(Loop.Real);
    }
}
