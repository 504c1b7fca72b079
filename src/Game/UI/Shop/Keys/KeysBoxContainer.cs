using R3;
using Vendral.Game.Data;
using Vendral.Game.Meta;
using Vendral.Game.Meta.Shop;
using Vendral.Game.State;
using Vendral.Game.UI.Currency;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.DropItems;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Shop.Keys;

/// <summary>The box of keys in the main menu. It slides in to show what has changed, and asks for its alert's turn.</summary>
public sealed class KeysBoxContainer : Component
{
    const float StepTime = .4f;
    const float SpillDelay = .6f;

    readonly Node content = null!;
    readonly Node openPos = null!;
    readonly Node closePos = null!;
    readonly Node emptyBox = null!;
    readonly Node fullContainer = null!;
    readonly KeysProgress progress = null!;
    readonly DropItemReceiver addReceiver = null!;

    /// <summary>Beyond the edge of the screen, where keys that were given up go.</summary>
    readonly DropItemReceiver removeReceiver = null!;
    KeysBox box = null!;

    /// <summary>What the player last saw in it.</summary>
    int? shownCount;

    public void Init(IRouter router, CurrencyContainerDrop bar, CompositeDisposable disp)
    {
        box = new();
        var lastBattle = DI.Need<GameState>().ActivitiesState.Storyline.LastBattleResult;
        shownCount ??= Math.Max(0, box.Count - box.ShareOf(lastBattle?.GetCurrency(CurrencyType.Keys) ?? 0));
        shownCount = Math.Min(shownCount.Value, box.Count);
        bar.OnDropped.Where(type => type == CurrencyType.Keys)
            .Subscribe(_ => PlayAddKeysBox(bar.SpawnPoint))
            .AddTo(disp);
        DI.Need<HubPopups>().Set(HubPopup.KeysBox, () => box.IsAlertDue, () => ShowKeysBoxAlerts(router));
    }

    void PlayAddKeysBox(Vector2 spawnPoint)
    {
        if (shownCount is not { } from || from >= box.Count)
            return;
        Drop(spawnPoint, addReceiver);
        Play(from, waitBefore: .2f, countTime: StepTime, waitAfter: .8f);
    }

    void PlayRemoveKeysBox()
    {
        Play(box.MaxKeys, waitBefore: .4f, countTime: .3f, waitAfter: .6f);
        Tween.Later(this, SpillDelay, () => Drop(openPos.World, removeReceiver)).On(Loop.Real);
    }

    void Drop(Vector2 from, DropItemReceiver to) =>
        VNGC
            .Features.DropItemSystem()
            ?.DropItem(
                MainAlertItemExtension.CreateDropItem(CurrencyType.Keys, from, 3, 5, pause: 0),
                to,
                DropContainer.Of(Node.Above<RoutContainer>().Needed().Node).Node
            );

    async Task ShowKeysBoxAlerts(IRouter router)
    {
        var shopping = DI.Need<ShoppingManager>();
        var keys = shopping.GetCurrencyValue(CurrencyType.Keys).Value;
        await router.Detour(RoutKeys.Hub.keysBoxAlert);
        shownCount = box.Count;
        var isGivenUp = box.Count == 0 && shopping.GetCurrencyValue(CurrencyType.Keys).Value <= keys;
        if (isGivenUp && !Gone)
            PlayRemoveKeysBox();
    }

    void Play(int from, float waitBefore, float countTime, float waitAfter)
    {
        shownCount = box.Count;
        var group = content.Need<Fade>();
        (group.Alpha, content.Place) = (0, closePos.Place);
        SetProgress(from);
        Tween.Stop(this);
        new Sequence(this)
            .Then(FadeTo(1))
            .Then(content.Move(openPos.Place, StepTime))
            .Then(waitBefore)
            .Then(Tween.To(this, () => from, SetProgress, box.Count, countTime))
            .Then(waitAfter)
            .Then(content.Move(closePos.Place, StepTime))
            .Then(FadeTo(0))
            .On(Loop.Real);

        // the group's own second fade would stop the first before it has begun
        Tween FadeTo(float alpha) => Tween.To(this, () => group.Alpha, now => group.Alpha = now, alpha, StepTime);
    }

    void SetProgress(float keys)
    {
        progress.Show(keys, box.MaxKeys);
        (emptyBox.Active, fullContainer.Active) = (keys < box.MaxKeys, keys >= box.MaxKeys);
    }
}
