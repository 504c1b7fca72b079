using R3;
using Vendral.Game.Meta.Mine;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Mine;

/// <summary>The mine as its views show it. Only the gold follows: the rest changes with battles, after which it is made anew.</summary>
public sealed class MineContainerViewModel : IDisposable
{
    readonly IDisposable following;

    public MineContainerViewModel(IMineManager mine)
    {
        var step = mine.SoftCurrentTickTime;
        SoftPerHour = step > 0 ? mine.SoftCurrentTickSize * DateUtils.SecondsInHour / step : 0;
        (CurrentSoft.Value, CurrentSoftCapacity) = (mine.SoftCurrent, mine.SoftCurrentMaxCapacity);
        following = mine.OnRewardsUpdate.Subscribe(gold => CurrentSoft.Value = gold);
    }

    public double SoftPerHour { get; }
    public Live<double> CurrentSoft { get; } = new(0);
    public double CurrentSoftCapacity { get; }

    public void Dispose() => following.Dispose();
}
