using R3;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;
using Vendral.GameCore.UI.Widgets;
using PlayTimer = Vendral.Game.Utils.Timer;

namespace Vendral.Game.UI.Battle.Rewards;

/// <summary>One drop. It waits in play time, so neither longer in a pause nor shorter at double speed.</summary>
public sealed class TapRewardItem : Component, ITutorialTarget, IAtOnce
{
    /// <summary>Virtual pixels round the magnet within which a drop hops on the spot.</summary>
    const float NearDistance = 200;

    /// <summary>It blinks for its last seconds.</summary>
    const int WarningTime = 2;
    const float BlinksPerSecond = 3;

    readonly UIButton button = null!;
    readonly AddressableSpriteView icon = null!;
    readonly Subject onComplete = new();
    PlayTimer? timer;

    public TapChanceData Data { get; private set; } = null!;
    public bool HasLanded { get; private set; }
    public bool IsFading => timer is { Stopped: false };

    /// <summary>The player has followed it with the pointer, to click it.</summary>
    public bool IsPointedAt => button.State != ControlState.Normal;

    /// <summary>With the press already: it may hop away before the release.</summary>
    public Observable<Unit> OnClick => button.OnDown.Merge(button.OnClick);

    /// <summary>Its time is over.</summary>
    public Observable<Unit> OnComplete => onComplete;

    public void Init(CurrenciesViewConfig config, TapChanceData data)
    {
        Data = data;
        icon.SetSprite(config.GetCurrencyView(data.Type)?.Icon);
        var now = TimeModule.TotalTime;
        timer = new(now, now + Math.Round(data.LiveTime), onComplete.OnNext);
        timer.Tick();
    }

    /// <summary>Where it lies after its hops, on the screen.</summary>
    public Vector2 Landing { get; private set; }

    /// <summary>Two hops, the longer the further the magnet is. All places are on the screen.</summary>
    public static (Vector2 First, Vector2 Second) Hops(Vector2 start, Vector2 magnetPoint)
    {
        var pull = Math.Max(Vector2.Distance(start, magnetPoint) - NearDistance, 1) / NearDistance;
        var first = Vector2.Lerp(start, magnetPoint, .2f * pull);
        return (first, Vector2.Lerp(first, magnetPoint, .1f * pull));
    }

    public void StartJumpAnimation(Vector2 start, Vector2 magnetPoint)
    {
        var (first, second) = Hops(start, magnetPoint);
        Landing = second;
        Node.World = start;
        Node.Grow(1.1f, .3f).Ease(Ease.OutQuint);
        Node.Grow(1, .3f).Ease(Ease.OutQuart).Delay(.3f);
        Node.Jump(first, 20, .6f);
        Node.Jump(second, 12, .4f).Delay(.6f).OnEnd(() => HasLanded = true);
    }

    /// <summary>Where it lies is needed. All places are on the screen.</summary>
    public void MoveOn(Vector2 to)
    {
        (HasLanded, Landing) = (false, to);
        Node.Jump(to, 12, .3f).OnEnd(() => HasLanded = true);
    }

    /// <summary>From now on it waits for ever.</summary>
    public void StopTimer() => timer?.Stop();

    public UIButton GetTriggerTarget(TutorialTriggerKey key) => button;

    protected override void Update()
    {
        if (timer is not { Stopped: false, TimerValue: var left } || timer.Tick() || left > WarningTime)
            icon.Colour = Colour.White;
        else
            icon.Colour = Colour.White with { A = Loop.Real.Now * BlinksPerSecond % 1 < .6 ? 1 : .4f };
    }
}
