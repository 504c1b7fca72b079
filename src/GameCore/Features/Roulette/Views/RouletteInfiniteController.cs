using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Roulette.Views;

/// <summary>The strip of cells, which has no ends: what leaves on one side comes back on the other.</summary>
public sealed class RouletteInfiniteController : Component
{
    /// <summary>The direction in which the cells move to the left.</summary>
    public const int Forward = 1;

    const float CellStep = 88;

    /// <summary>Enough for the widest window; a short list of rewards is repeated.</summary>
    const int FewestCells = 12;
    const int Laps = 3;
    const float SpinTime = 2.8f;
    const float CreepTime = .6f;
    const float RestTime = .4f;
    const float CentringTime = .3f;

    readonly Node content = null!;
    readonly Node cellTemplate = null!;
    readonly Ease[] spinEases = [Ease.OutQuad, Ease.OutQuart, Ease.OutSine];
    readonly List<RouletteCell> cells = [];
    float scrolledDistance;
    int lastStep;

    /// <summary>With the direction.</summary>
    public event Action<int>? CellPassed;

    /// <summary>The player has thrown it by half its width, in this direction.</summary>
    public event Action<int>? Flung;

    public bool CanBeFlung { get; set; }

    Scroll Scroll => Node.Need<Scroll>();

    /// <summary>How far it has turned forward, in cells.</summary>
    float Position
    {
        get => -content.Place.X / CellStep;
        set => content.Place = content.Place with { X = -value * CellStep };
    }

    int Step => (int)MathF.Round(Position);

    public void Inject(RouletteFeature roulette)
    {
        var items = ListExtensions.Shuffle(roulette.Items);
        while (cells.Count < FewestCells && items.Count > 0)
            foreach (var item in items)
            {
                cells.Add(cellTemplate.Copy(content).Need<RouletteCell>());
                cells[^1].Inject(roulette, item);
            }
        Scroll.Changed += OnScrolled;
        Arrange();
    }

    public void UpdateCells() => cells.ForEach(cell => cell.UpdateView());

    public Tween Centre()
    {
        Halt();
        return TurnTo(Step, Position == Step ? 0 : CentringTime);
    }

    /// <summary>Runs some laps, all but stops short of the item's cell, and creeps into it.</summary>
    public async Task<RouletteCell> SpinTo(RouletteRewardsConfig item, int direction)
    {
        Halt();
        Scroll.X = false;
        var index = cells.FindIndex(cell => cell.Item == item);
        var target = Step + direction * (Laps * cells.Count + Wrap((index - Step) * direction));
        await TurnTo(target - direction * .55f, SpinTime).Ease(spinEases[Rng.Looks.Range(0, spinEases.Length)]);
        await TurnTo(target + Rng.Looks.Range(-.35f, .35f), CreepTime).Ease(Ease.InOutSine);
        await Seconds(RestTime, Loop.Real);
        await Centre();
        Position = lastStep = index;
        Arrange();
        Scroll.X = true;
        return cells[index];
    }

    Tween TurnTo(float position, float seconds) => content.MoveX(-position * CellStep, seconds).On(Loop.Real);

    void Halt()
    {
        Scroll.Stop();
        Tween.Stop(content);
        scrolledDistance = 0;
    }

    void OnScrolled()
    {
        Arrange();
        if (Step != lastStep)
            CellPassed?.Invoke(Math.Sign(Step - lastStep));
        lastStep = Step;
        scrolledDistance = CanBeFlung ? scrolledDistance + Scroll.Speed.X * Loop.Real.Delta : 0;
        if (Math.Abs(scrolledDistance) >= Node.Size.X / 2)
            Flung?.Invoke(scrolledDistance > 0 ? -Forward : Forward);
    }

    /// <summary>Each cell goes to that of its places which is nearest to the pointer.</summary>
    void Arrange()
    {
        for (var i = 0; i < cells.Count; i++)
        {
            var lap = MathF.Round((Position - i) / cells.Count);
            cells[i].Node.Place = new((i + lap * cells.Count) * CellStep, 0);
        }
    }

    int Wrap(int step) => (step % cells.Count + cells.Count) % cells.Count;
}
