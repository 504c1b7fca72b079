namespace Vendral.Game.Battle.Components;

/// <summary>The wave that goes on, from 0.</summary>
public record struct CurrentInCompleteWave(int LastWave)
{
    public void CompleteWave() => LastWave++;
}

/// <summary>Tells for one pass that a wave is over.</summary>
public readonly record struct WaveCompletedEvent(int WaveIndex);

/// <summary>The step of the wave that brought the unit; -1 when it came by itself.</summary>
public record struct UnitWaveInfo(int StepIndex) : IReset<UnitWaveInfo>
{
    static void IReset<UnitWaveInfo>.Reset(ref UnitWaveInfo info) => info.StepIndex = -1;
}
