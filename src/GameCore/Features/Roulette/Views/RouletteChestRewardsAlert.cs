/*
 * Shows the chests that are ready when the alert opens, and has the feature grant them at the end.
 * UpdateView copies them into a queue and opens the first at once; two buttons open the next one
 * or all the rest through ShowMore. Once the queue is empty, only the button that takes the
 * rewards remains. Opening a chest changes nothing but the view, so closing before that button is
 * used leaves the chests ready.
 */
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <param name="processHide">The alert closes, with or without the rewards taken.</param>
public sealed class RouletteChestRewardsAlert(RouletteFeature roulette, Action processHide) : Alert
{
    public RouletteFeature Roulette => roulette;
    public Action ProcessHide => processHide;
}

/// <summary>Opens the ready chests one by one and gathers their rewards. Only the last button grants them.</summary>
public sealed class RouletteChestRewardsAlertController : FadingAlertController<RouletteChestRewardsAlert>
{
    const float ChangeTime = .25f;
    const float CloseDelay = 1.5f;
    const float CellStep = 59;
    const float Rim = 28;

    readonly AddressableSpriteView icon = null!;
    readonly Colour shadowColor;
    readonly Node rewardsContainer = null!;
    readonly Node cellTemplate = null!;
    readonly Button takeAllChestButton = null!;
    readonly Button nextChestButton = null!;
    readonly Button takeChestButton = null!;
    readonly List<RouletteCell> cells = [];
    Queue<ProgressChestElementConfig> closedChests = [];
    RouletteFeature roulette = null!;
    bool isChanging;

    protected override void UpdateView(RouletteChestRewardsAlert alert)
    {
        roulette = alert.Roulette;
        closedChests = new(roulette.ReadyChests);
        var cellCount = closedChests.Sum(chest => roulette.RewardsOfChest(chest.Id).Count);
        // Sized for the cells of all the chests at once, not just the first: 12 cells need 12 * 59
        // + 28 = 736. A window that is already wider keeps its width.
        window.Node.SetSize(0, Math.Max(window.Node.Size.X, cellCount * CellStep + Rim));
        nextChestButton.Clicked += () => ShowMore(1).Forget();
        // The count is read at the click and stays fixed for that run, while the queue shrinks
        // with each chest shown.
        takeAllChestButton.Clicked += () => ShowMore(closedChests.Count).Forget();
        takeChestButton.Clicked += () => TakeRewards().Forget();
        ShowNextChest();
    }

    protected override void ProcessClose() => Answer(alert => alert.ProcessHide());

    async Task ShowMore(int count)
    {
        // Clicks during a run are dropped, or two runs would animate the same icon and empty the
        // queue together.
        if (isChanging)
            return;
        isChanging = true;
        for (var i = 0; i < count; i++)
        {
            // The old picture darkens first; the new one is set while the scale is zero, so the
            // swap itself is not seen.
            await icon.ColourTo(shadowColor, ChangeTime).On(Loop.Real);
            (icon.Colour, icon.Node.Scale) = (Colour.White, default);
            ShowNextChest();
            await icon.Node.Grow(1, ChangeTime).Ease(Ease.OutBack).On(Loop.Real);
        }
        isChanging = false;
    }

    void ShowNextChest()
    {
        if (closedChests.TryDequeue(out var chest))
        {
            icon.SetSprite(roulette.ViewConfig.ChestOf(chest.Rarity));
            roulette.RewardsOfChest(chest.Id).ForEach(AddCell);
        }
        takeAllChestButton.Node.Active = nextChestButton.Node.Active = closedChests.Count > 0;
        takeChestButton.Node.Active = closedChests.Count == 0;
    }

    void AddCell(RouletteChestRewardConfig item)
    {
        var cell = cellTemplate.Copy(rewardsContainer).Need<RouletteCell>();
        cell.Inject(roulette, item);
        // its own alert would have to wait for this one
        cell.Node.Add<Fade>().Touches = false;
        cell.Node.Scale = default;
        cell.Node.Grow(1, ChangeTime).Ease(Ease.OutBack).On(Loop.Real);
        cells.Add(cell);
    }

    async Task TakeRewards()
    {
        // Hidden before the wait, so that a second click cannot start another run during the
        // delay.
        takeChestButton.Node.Active = false;
        // The feature grants from its own ReadyChests, not from these cells. They keep the rewards
        // set when they were added, so they can still fly afterwards.
        roulette.TakeChestsRewards();
        cells.ForEach(cell => cell.Fly());
        await Seconds(CloseDelay, Loop.Real);
        ProcessClose();
    }
}
