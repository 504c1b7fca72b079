using R3;
using Vendral.Game.Meta.Mine;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Mine;

/// <summary>The mine as its views show it. Only the gold follows: the rest changes with battles, after which it is made anew.</summary>
public sealed class MineContainerViewModel : IDisposable
{
    readonly IDisposable following;

    public MineContainerViewModel(IMineManager mine)
    {
        (CurrentTickSoftSize, CurrentTickSoftTime) = (mine.SoftCurrentTickSize, mine.SoftCurrentTickTime);
        (CurrentSoft.Value, CurrentSoftCapacity) = (mine.SoftCurrent, mine.SoftCurrentMaxCapacity);
        following = mine.OnRewardsUpdate.Subscribe(gold => CurrentSoft.Value = gold);
    }

    /// <summary>The gold of one step.</summary>
    public UITextData CurrentTickSoftSize { get; }

    /// <summary>The seconds of one step.</summary>
    public UITextData CurrentTickSoftTime { get; }
    public Live<double> CurrentSoft { get; } = new(0);
    public double CurrentSoftCapacity { get; }

    public void Dispose() => following.Dispose();
}
