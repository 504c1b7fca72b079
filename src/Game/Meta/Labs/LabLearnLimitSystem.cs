using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.CoreDefaults;

namespace Vendral.Game.Meta.Labs;

/// <summary>Tells the labs that are not learning whether a place is left for them.</summary>
sealed class LabLearnLimitSystem : ISystem
{
    [With(typeof(LabContainer), typeof(LabProgressLearnLimitTag)), Without(typeof(Destroy))]
    readonly Filter filter = null!;

    [With(typeof(LabContainer), typeof(LabOpenTag))]
    [Without(typeof(LabProgressLearnLimitTag), typeof(LabLevelMaxTag))]
    readonly Filter notLearnFilter = null!;
    readonly LazyInject<ILabsUpgradeManager> labsManager = new();
    IGameAdapter? gameAdapter;

    public void Run()
    {
        if (notLearnFilter.Count == 0)
            return;
        gameAdapter ??= VNGC.Features.CoreDefaults()?.GameAdapter;
        var config = labsManager.Value.State.Config;
        var isLocked = filter.Count >= config.LimitLearn;
        var isSubPlaceFree = isLocked && filter.Count < config.LimitLearn + config.LimitLearnSubBonus;
        var getsIt = isSubPlaceFree && gameAdapter is { HasSubscription: true };
        foreach (var entity in notLearnFilter)
        {
            entity.Tag<LabLockedLearnTag>(isLocked);
            entity.Tag<LabLockedLearnSubTag>(isLocked && !getsIt);
            entity.Tag<LabAvailableLearnSubTag>(getsIt);
            entity.Tag<LabPaySubToLearnTag>(isSubPlaceFree && !getsIt);
        }
    }
}
