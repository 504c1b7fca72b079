using System.Globalization;
using R3;
using Vendral.Game.Battle.Bonuses;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Battle.Bonuses;

/// <summary>Stops the battle until the player has picked one of the offered bonuses. Found in the root "core".</summary>
public sealed class BonusContainer : Component, IBonusContainer
{
    /// <summary>
    /// Seconds until the first card comes. Until then a click was on its way to the battlefield: it arrives there, and the
    /// offer comes again later.
    /// </summary>
    public const float Entrance = .4f;

    /// <summary>The same for who is on his way to a card of his hand. No offered one can be picked sooner.</summary>
    const float LongestEntrance = .75f;

    /// <summary>Seconds until it does. Sooner, it would come and go between any two clicks of a busy player.</summary>
    const float ComesAgainAfter = 5;

    /// <summary>Seconds of the battle between two offers. In late acts the first few falls bring the iron for both.</summary>
    const float Interval = 20;

    /// <summary>Seconds for which a pointer stands still that has arrived.</summary>
    const float Halt = .1f;

    readonly Fade content = null!;
    readonly BonusItem[] items = [];
    readonly LazyInject<BattleManager> battleManager = new();
    readonly LazyInject<BattlePopups> popups = new();

    /// <summary>The pause, the clicks and perhaps the explanation of the open offer.</summary>
    readonly CompositeDisposable offer = [];
    World world = null!;
    double openedAt;
    double pickedAt;

    /// <summary>In the order of their cards; empty while nothing is on offer.</summary>
    public IReadOnlyList<RewardBonus> Offered { get; private set; } = [];

    public bool CanShowBonus =>
        Offered.Count == 0 && Loop.Scaled.Now - pickedAt >= Interval && popups.Value.IsFreeForOffer;

    /// <summary>What lies below it still takes clicks.</summary>
    public bool IsEntering => content.Node.Active && !content.Touches;

    /// <summary>The pointer has not come to rest yet, or only on a card of the hand.</summary>
    static bool IsReachingForCard =>
        Input.Stillness < Halt || Input.Hit(Input.Pointer)?.Node.Above<SpawnBuildingController>() != null;

    /// <summary>For each battle. Who gives up over an open offer leaves it behind.</summary>
    public void Init(CompositeDisposable disp)
    {
        HideContainer();
        pickedAt = double.NegativeInfinity;
        popups.Value.Set(
            BattlePopup.Encore,
            () => Offered.Count > 0 && !content.Node.Active && Loop.Real.Now - openedAt >= ComesAgainAfter,
            Open
        );
        DI.Add<IBonusContainer>(this, "core");
        DI.Need<BattleController>().OnResult.Subscribe(_ => HideContainer()).AddTo(disp);
    }

    /// <summary>Shows as many as it has cards for.</summary>
    public void ShowBonus(IReadOnlyList<RewardBonus> rewardBonus, World world)
    {
        HideContainer();
        (Offered, this.world) = (rewardBonus, world);
        if (Offered.Count > 0)
            Open();
    }

    protected override void Update()
    {
        if (!IsEntering)
            return;
        var age = Loop.Real.Now - openedAt;
        if (Input.Rest < age)
            Close();
        else if (age >= (IsReachingForCard ? LongestEntrance : Entrance))
        {
            content.Touches = true;
            Feedback.Play(SfxKeys.cardTurns);
            ExplainOnce();
        }
    }

    void Open()
    {
        offer.Add(battleManager.Value.HoldPause("BonusConatiner0.ShowBonus"));
        openedAt = Loop.Real.Now;
        (content.Alpha, content.Touches) = (0, false);
        content.FadeIn();
        var shot = world.Having<MainPlayerCastleTag>().First().Try<Power>(out var power) ? power.Value : 0;
        foreach (var (id, (item, bonus)) in items.Zip(Offered).Index())
        {
            item.Init(bonus, id, shot);
            item.Click.Subscribe(_ => OnSelectBonus(bonus)).AddTo(offer);
        }
    }

    /// <summary>Also in a battle that has taught something else: nobody knows what to do with the first offer.</summary>
    void ExplainOnce()
    {
        var tutorial = DI.Need<GameState>().TutorialState;
        if (tutorial.FindHint(TutorialTriggerKey.PickBonus) is not { } hint)
            return;
        var speech = Templates.Build<TutorialCanvas>(hint.Data.Asset, content.Node);
        speech.Init(hint);
        offer.Add(Disposable.Create(speech.Node.Destroy));
        tutorial.CompleteHint(hint);
    }

    void OnSelectBonus(RewardBonus bonus)
    {
        world.CreateEntity(EntityType.Battle).Set(new BonusReward(bonus));
        pickedAt = Loop.Scaled.Now;
        Feedback.Play(SfxKeys.levelUp);
        HideContainer();
    }

    void HideContainer()
    {
        Offered = [];
        Close();
    }

    void Close()
    {
        offer.Clear();
        Tween.Stop(content);
        content.Node.Active = false;
        foreach (var item in items)
            item.Node.Active = false;
    }
}

/// <summary>The card of one offered bonus.</summary>
public sealed class BonusItem : Component
{
    const float TurnTime = .35f;
    const float Stagger = .1f;

    /// <summary>Seconds until a player who was busy with the battle has seen what lies there now.</summary>
    const float TimeToSee = .5f;

    readonly AddressableSpriteView img = null!;
    readonly Label nameText = null!;
    readonly Label descText = null!;
    readonly UIButton btnSelect = null!;

    public Observable<Unit> Click => btnSelect.OnClick;

    /// <summary>It takes no click while it springs up and just after that: it was meant for the battlefield.</summary>
    /// <param name="id">Its place in the offer.</param>
    /// <param name="shot">The damage that one of the player's castles does now.</param>
    public void Init(RewardBonus bonus, int id, float shot)
    {
        Node.Active = true;
        img.SetSprite(bonus.Img);
        nameText.Localize(bonus.Name);
        descText.Localize(bonus.Desc, data: [Write(bonus.GetShownValue(shot)), Write(shot)]);
        Tween.Stop(Node);
        (Node.Scale, btnSelect.Interactable) = (Vector2.Zero, false);
        var start = BonusContainer.Entrance + id * Stagger;
        Node.Grow(1, TurnTime).Ease(Ease.OutBack).Delay(start).On(Loop.Real);
        Tween.Later(Node, start + TurnTime + TimeToSee, () => btnSelect.Interactable = true).On(Loop.Real);
    }

    static string Write(float value) => value.ToString("0", CultureInfo.InvariantCulture);
}
