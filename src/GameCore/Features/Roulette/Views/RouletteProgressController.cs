using Vendral.GameCore.UI.Lists;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>The season's chests along a line that the spins fill.</summary>
public sealed class RouletteProgressController : Component
{
    const float FillTime = 1;

    readonly StageTrack track = null!;
    readonly Label progress = null!;
    RouletteFeature roulette = null!;

    /// <summary>Any of the chests.</summary>
    public event Action? Clicked;

    /// <summary>In chests: 1.5 is halfway from the first to the second.</summary>
    float Reached
    {
        get
        {
            var (reached, from) = (0f, 0);
            foreach (var to in roulette.Config.ProgressChestConfigs.Select(chest => chest.SpinCount))
            {
                if (roulette.GetSpinCount() < to)
                    return reached + (float)(roulette.GetSpinCount() - from) / (to - from);
                (reached, from) = (reached + 1, to);
            }
            return reached;
        }
    }

    public void Inject(RouletteFeature roulette)
    {
        this.roulette = roulette;
        track.Fill(roulette.Config.ProgressChestConfigs.Count);
        foreach (var (stage, chest) in track.Stages.Zip(roulette.Config.ProgressChestConfigs))
        {
            stage.Caption = $"{chest.SpinCount}";
            stage.Upper.Need<RouletteChestItemController>().Inject(roulette, chest, () => Clicked?.Invoke());
        }
        UpdateProgress();
    }

    public void UpdateProgress()
    {
        foreach (var stage in track.Stages)
            stage.Upper.Need<RouletteChestItemController>().CheckProgress();
        progress.Text = $"{roulette.GetSpinCount()}";
        track.ScrollTo((int)Reached);
        Tween.Stop(this);
        Tween.To(this, () => track.Progress, value => track.Progress = value, Reached, FillTime).On(Loop.Real);
    }
}

/// <summary>A chest on the line, perhaps with what it holds. It wobbles while it waits to be opened.</summary>
public sealed class RouletteChestItemController : Component
{
    const float WobbleAngle = 7;
    const float WobbleTime = 1;

    readonly AddressableSpriteView icon = null!;
    readonly Button fullButton = null!;
    readonly Node[] glow = [];
    readonly Node takenMark = null!;
    readonly Node? rewardsContainer;
    readonly Node? cellTemplate;
    RouletteFeature roulette = null!;
    ProgressChestElementConfig chest = null!;

    public void Inject(RouletteFeature roulette, ProgressChestElementConfig chest, Action onClick)
    {
        (this.roulette, this.chest, Node.Name) = (roulette, chest, $"chest{chest.Id}");
        icon.SetSprite(roulette.ViewConfig.ChestOf(chest.Rarity));
        fullButton.Clicked += onClick;
        if (cellTemplate != null)
            rewardsContainer?.Fill(
                roulette.RewardsOfChest(chest.Id),
                cellTemplate,
                (cell, item) => cell.Need<RouletteCell>().Inject(roulette, item)
            );
    }

    public void CheckProgress()
    {
        takenMark.Active = roulette.IsTakenChest(chest.Id);
        var isReady = roulette.ReadyChests.Contains(chest);
        foreach (var part in glow)
            part.Active = isReady;
        icon.Colour = Colour.White with { A = takenMark.Active ? .45f : 1 };
        if (takenMark.Active)
            foreach (var cell in Node.Below<RouletteCell>())
                cell.ShowShadow();
        Tween.Stop(this);
        icon.Node.Angle = 0;
        if (isReady)
            new Sequence(this)
                .Then(icon.Node.Punch(WobbleAngle, WobbleTime))
                .Then(icon.Node.Punch(-WobbleAngle, WobbleTime))
                .Loop()
                .On(Loop.Real);
    }
}
