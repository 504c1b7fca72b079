using System.Globalization;
using Vendral.Game.Battle.Components;

namespace Vendral.Game.UI.Battle;

/// <summary>The health that the castles of a side share. What they just lost stays pale for a moment.</summary>
public sealed class HealthContainer : Component
{
    /// <summary>Seconds; a number that changes with every frame cannot be read.</summary>
    const float RefreshEvery = .1f;

    /// <summary>Shares of the bar a second.</summary>
    const float LossSpeed = .12f;

    readonly Panel bar = null!;
    readonly Panel lost = null!;
    readonly Label healthAmountText = null!;
    Filter? owners;
    float delayUpdate;
    int? shown;

    public void Init(World world, bool isPlayer) =>
        Init(world.Filter([typeof(Health), isPlayer ? typeof(MainPlayerCastleTag) : typeof(MainEnemyCastleTag)]));

    /// <param name="owners">The first of them has the health that is shown.</param>
    public void Init(Filter owners)
    {
        this.owners = owners;
        Refresh();
        lost.Share = bar.Share;
    }

    protected override void Update()
    {
        lost.Share = Math.Max(bar.Share, lost.Share - LossSpeed * Loop.Real.Delta);
        // by the real clock, since walls can be bought while the battle stands still
        delayUpdate += Loop.Real.Delta;
        if (delayUpdate > RefreshEvery)
            Refresh();
    }

    public void Refresh()
    {
        delayUpdate = 0;
        var (current, total) =
            owners != null && owners.First.Try<Health>(out var health) && !float.IsNaN(health.CurrentValue)
                ? (health.CurrentValue, health.TotalValue)
                : (0, 0);
        bar.Share = total > 0 ? current / total : 0;
        var amount = (int)MathF.Round(current);
        if (amount != shown)
            healthAmountText.Text = amount.ToString(CultureInfo.InvariantCulture);
        shown = amount;
    }
}
