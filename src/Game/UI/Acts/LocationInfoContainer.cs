using R3;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Data;
using Vendral.Game.Meta.Cards;
using Vendral.Game.Scenery;
using Vendral.Game.State;
using Vendral.Game.UI.Collections;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.UI.Acts;

/// <summary>One act: its picture and boss, and its waves, of which the player chooses one.</summary>
public sealed class LocationInfoContainer : Component
{
    const float CrossFadeTime = .5f;

    /// <summary>Cards that come with an act and that the player lacks. Until then they stand in place of its waves.</summary>
    readonly Node newcomers = null!;
    readonly Node newcomerTemplate = null!;
    readonly Scroll levelScroll = null!;
    readonly Node levelRoot = null!;
    readonly Node levelTemplate = null!;
    readonly Label level = null!;
    readonly Node keyInBattle = null!;
    readonly UIButton keysInfoButton = null!;
    readonly Label keys = null!;
    readonly SceneryView island = null!;

    /// <summary>The picture before, which fades over the new one.</summary>
    readonly SceneryView tempIsland = null!;
    readonly SkeletonView boss = null!;
    readonly BattleHubWaveContainer waveContainer = null!;
    readonly LazyInject<GameState> state = new();
    readonly LazyInject<BattleManager> manager = new();
    readonly List<LevelButton> levelButtons = [];
    Action onPayChanged = null!;
    Tween? crossFade;
    (bool IsEndless, int Count)? shownKeys;
    int locationIndex;
    bool isScrollDue;

    public LocationInfo SelectedLocation => Storyline.Locations[locationIndex];

    StorylineState Storyline => state.Value.ActivitiesState.Storyline;
    ShopState Shop => state.Value.ShopState;
    (bool IsEndless, int Count) KeysOfDay => (Shop.HasSubscription, Shop.KeysStorageInfo.Count.Value);
    bool IsToCome => Storyline.IsToCome(locationIndex);

    /// <param name="onPayChanged">Told when the player has chosen another wave himself, and when he has other keys of the day.</param>
    public void Init(IRouter router, Action onPayChanged, CompositeDisposable disp)
    {
        this.onPayChanged = onPayChanged;
        keysInfoButton.OnClick.Subscribe(_ => router.GoTo(RoutKeys.Hub.keysInfo)).AddTo(disp);
        ShowKeys();
    }

    /// <summary>Shows an act with the furthest wave that the player may fight there.</summary>
    public void Select(int index)
    {
        locationIndex = index;
        var waves = SelectedLocation.Data.Waves.Count;
        while (levelButtons.Count < waves)
            AddLevelButton(levelButtons.Count);
        if (!IsToCome)
            Storyline.SetLocationState(
                index,
                SelectedLocation == Storyline.CurrentLocation ? SelectedLocation.CurrentWave : waves - 1
            );
        ShowNewcomers();
        UpdateIslandView();
        InitBoss();
        UpdateLevelButtons();
        isScrollDue = true;
    }

    /// <summary>The day of the keys may end while the page is open.</summary>
    protected override void Update()
    {
        if (shownKeys is not { } shown || shown == KeysOfDay)
            return;
        ShowKeys();
        onPayChanged();
    }

    protected override void LateUpdate()
    {
        if (!isScrollDue)
            return;
        isScrollDue = false;
        Layout.Now();
        levelScroll.At = new(SelectedLocation.SelectedWave / Math.Max(1f, SelectedLocation.Data.Waves.Count - 1), 0);
    }

    void ShowKeys()
    {
        var (isEndless, count) = KeysOfDay;
        shownKeys = (isEndless, count);
        keys.Text = isEndless ? "∞" : $"{count}/{Shop.KeysStorageInfo.MaxKeys}";
    }

    void ShowNewcomers()
    {
        var heroes = DI.Need<HeroesManager>();
        var cards = DI.Need<CardsConfig>().Cards.Where(card => heroes.GetActToCome(card.Key) == locationIndex + 1);
        newcomers.Fill(
            cards.Select(card => HeroCard.Find(card.Key)).OfType<HeroCard>().Select(card => RewardLook.Of(card, 1)),
            newcomerTemplate,
            (item, look) => item.Need<GameRewardView>().Show(look with { Amount = look.Name })
        );
        levelScroll.Node.Active = newcomers.Children.Count == 0;
    }

    void AddLevelButton(int wave)
    {
        var button = levelTemplate.Copy(levelRoot).Need<LevelButton>();
        button.Init(wave);
        Own(button.OnClick.Subscribe(_ => OnLevelButtonClicked(wave)));
        levelButtons.Add(button);
    }

    void OnLevelButtonClicked(int wave)
    {
        SelectedLocation.SetSelectedWave(wave);
        UpdateIslandView();
        UpdateLevelButtons();
        onPayChanged();
        // each wave has its hour and its obstacles
        manager.Value.ResetLocation(locationIndex);
    }

    void UpdateLevelButtons()
    {
        var act = SelectedLocation;
        foreach (var (wave, button) in levelButtons.Index())
        {
            button.Node.Active = wave < act.Data.Waves.Count;
            button.UpdateView(
                IsToCome || wave > act.CurrentWave ? LevelState.Locked
                    : wave == act.SelectedWave ? LevelState.Current
                    : LevelState.Open,
                HasKeys(wave)
            );
        }
        if (IsToCome)
            level.Localize("ACTS_WAVES", data: $"{act.Data.Waves.Count}");
        else
            level.Localize("HUB_WAVE", data: [$"{act.SelectedWave + 1}", $"{act.Data.Waves.Count}"]);
        keyInBattle.Active = HasKeys(act.SelectedWave);
        waveContainer.Show(Storyline, locationIndex);
    }

    /// <summary>Only who wins the next wave gets some.</summary>
    bool HasKeys(int wave) => SelectedLocation == Storyline.CurrentLocation && wave == SelectedLocation.CurrentWave;

    void UpdateIslandView()
    {
        var scene = (SelectedLocation.Data.ViewId["loc_".Length..], SelectedLocation.SelectedWave);
        (tempIsland.Scene, island.Scene) = (Node.ActiveInTree ? island.Scene : scene, scene);
        var fade = tempIsland.Node.Need<Fade>();
        crossFade?.Stop();
        fade.Alpha = 1;
        crossFade = Tween.To(this, () => fade.Alpha, alpha => fade.Alpha = alpha, 0, CrossFadeTime).On(Loop.Real);
    }

    void InitBoss()
    {
        if (SelectedLocation.Data.Skins.Find(s => s.Type == ClassType.Boss) is not { } skin)
            return;
        boss.Skeleton.Set(Wardrobe.Take(Node, Look.Folder + skin.ViewId), HeroCard.EnemySkin);
        boss.Skeleton.Play("idle_1", true);
        boss.Auto = Loop.Real;
    }
}
