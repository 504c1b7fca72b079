using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Collections;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;

namespace Vendral.Game.UI.Battle;

/// <summary>Marks each bomb of the opponent from the moment in which he lights it. Found in the root "core".</summary>
public sealed class BombWarning : Component, IBombWarning
{
    readonly BombMark markTemplate = null!;
    CardPlacement placement = null!;
    string opponent = "";

    /// <summary>What the next bomb will hit, on the screen, while one can still walk away from there.</summary>
    public Rect? Area => Marks.Select(mark => mark.Area).FirstOrDefault(area => area != null);

    public IEnumerable<BombMark> Marks => Node.Below<BombMark>();

    /// <summary>For each battle.</summary>
    public void Init(string opponent, CardPlacement placement)
    {
        (this.opponent, this.placement) = (opponent, placement);
        DI.Add<IBombWarning>(this, "core");
    }

    /// <summary>Says what helps where the player's next figure would walk into it, and elsewhere only who throws it.</summary>
    public void Warn(UnitInfo bomb, Vector2 from, Vector2 place, float fuse)
    {
        var mark = markTemplate.Node.Copy(Node).Need<BombMark>();
        mark.Begin(bomb, from, place, fuse);
        mark.Say(
            placement.CanComeNear(place, CardAim.Radius(bomb), fuse) ? "BATTLE_BOMB_NEAR" : "BATTLE_BOMB",
            opponent
        );
    }
}

/// <summary>A bomb on its way: a ring closes round the ground that it will hit, and its rocket comes from whoever sent it.</summary>
public sealed class BombMark : FieldMark
{
    /// <summary>Of a unit's place, above the ground.</summary>
    const float BodyHeight = 1.05f;

    /// <summary>How flat a ring on the ground is seen.</summary>
    const float Slant = .42f;

    /// <summary>From the target to where the bomb itself comes into sight and dives, and how it flies there.</summary>
    readonly Vector2 diveFrom;
    readonly Vector2 bend;

    /// <summary>Seconds of that dive, and those until the words make room for what the blow took.</summary>
    readonly float diveTime;
    readonly float readTime;

    readonly Node target = null!;
    readonly Node closing = null!;
    readonly Node rocket = null!;
    readonly SkeletonView figure = null!;
    readonly Node plate = null!;
    readonly Label sender = null!;
    readonly SfxKey sound = new();
    readonly Source hiss = null!;
    readonly LazyInject<CrowdController> crowd = new();
    bool isHeld;

    /// <summary>With its words, and null as soon as it dives.</summary>
    public Rect? Area => rocket.Active ? target.WorldRect.Union(Words) : null;

    /// <summary>Where its words stand, on the screen.</summary>
    public Rect Words => plate.WorldRect;

    public void Begin(UnitInfo bomb, Vector2 from, Vector2 place, float fuse)
    {
        Point = place - new Vector2(0, BodyHeight);
        target.Size = new Vector2(1, Slant) * (2 * CardAim.Radius(bomb) * PerWorldUnit);
        HeroCard.Find(bomb.Id).Needed().DressAsEnemy(figure);
        DI.Need<ISfxManager>().Play(sound, hiss);
        closing.Grow(1, fuse + diveTime).Ease(Ease.Linear);
        var start = (from - Point) * PerWorldUnit;
        Fly(start, 0);
        new Sequence(this)
            .Then(Tween.To(rocket, () => 0, share => Fly(start, share), 1, fuse).Ease(Ease.InQuad))
            .Then(() => rocket.Active = false)
            .Then(diveTime)
            .Then(() => target.Active = false)
            .Then(readTime)
            .Then(Node.Destroy);
    }

    public void Say(string textKey, string opponent) => sender.Localize(textKey, data: opponent);

    /// <summary>What is written stays on the screen, and rises over the stars that it would hide.</summary>
    protected override void LateUpdate()
    {
        base.LateUpdate();
        HoldBreath();
        plate.World += new Vector2(Math.Max(0, -Words.Left) + Math.Min(0, Screen.Size.X - Words.Right), 0);
        foreach (var star in crowd.Value.Stars.Select(Camera.ToScreen))
            if (star.Overlaps(Words))
                plate.World += new Vector2(0, star.Top - Words.Bottom);
    }

    /// <summary>It is silent while the battle stands still, which sounds do not know.</summary>
    void HoldBreath()
    {
        if (Loop.TimeScale > 0 && isHeld)
            hiss.Play();
        else if (Loop.TimeScale == 0 && hiss.Playing)
            hiss.Pause();
        else
            return;
        isHeld = !isHeld;
    }

    /// <summary>Along a bow, nose first.</summary>
    void Fly(Vector2 start, float share)
    {
        var (up, down) = (diveFrom + bend - start, -bend);
        rocket.Place = start + 2 * share * up + share * share * (down - up);
        var way = Vector2.Lerp(up, down, share);
        rocket.Angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X)) - 90;
    }
}
