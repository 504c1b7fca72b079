using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Blueprints;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Tests.Battle;

/// <summary>A battle whose units have their real views.</summary>
sealed class Theatre : BattleField
{
    public Theatre(Setup? setup = null)
        : base(setup)
    {
        Log.Written += line => Trouble.AddRange(line.Level == LogLevel.Error ? [line.ToString()] : []);
        Templates.Know(typeof(BattleUnitsController).Assembly);
        var data = new DataSet("config");
        _ = new ConfigsProvider(data);
        DI.Add(new PoolManager(), "core");
        Looks = data.Get<UnitsViewConfig>()!;
        _ = new BattlePreloadManager();
        Views = new Node("units").Add<BattleUnitsController>();
        Views.Init();
        Effects = new Node("effects").Add<BattleVfxController>();
        Effects.Init();
    }

    public UnitsViewConfig Looks { get; }
    public BattleUnitsController Views { get; }
    public BattleVfxController Effects { get; }
    public List<string> Trouble { get; } = [];

    /// <summary>A unit whose view comes with the next frame. Without a blueprint it only stands there.</summary>
    public Entity Enter(string look, bool isPlayer, Vector2 position, UnitBlueprintData? blueprint = null)
    {
        var unit = New();
        unit.Set<Position>(position);
        new UnitInfo(look, blueprint ?? new(), null, isPlayer).SetupEntity(unit, World);
        unit.Set(new SkeletonAsset(Looks.GetSkeleton(look)!));
        return unit;
    }
}
