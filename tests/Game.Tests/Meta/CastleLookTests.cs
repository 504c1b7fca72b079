using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Trials;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.Meta.Upgrades;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.Game.Tests.Meta;

/// <summary>A property whose opening dresses the castle anew.</summary>
public sealed class CastleLookTests
{
    const string Property = "\"title\": \"criticalChance\",";
    const string Actions = """
        "openActions": [
          { "$kind": "SetPlayerCastleSkin", "id": "walls", "idSkeleton": "post" },
          { "$kind": "SetPlayerCastlePeople", "id": "crew", "idSkeleton": "crook", "unitBlueprintData": "units/gunner" }
        ],
        """;

    [Fact]
    public void It_is_seen_in_the_battle_that_goes_on_and_is_saved()
    {
        using var content = new SpoiltContent("config/unit_properties.json", Property, Property + Actions);
        using var battle = new BattleTrial(new() { Content = content.Folder });
        var errors = new List<LogLine>();
        Log.Written += line => errors.AddRange(line.Level == LogLevel.Error ? [line] : []);
        var upgrades = DI.Need<MetaUpgradeManager>();
        var opened = DI.Need<IConfigsProvider>()
            .GetConfig<UnitPropertiesConfig>()!
            .GetProperty(UnitPropertyKeys.criticalChance)!;
        Run(5);

        upgrades.UpgradeCategory(UnitPropertyCategoryKeys.attack, free: true);
        upgrades.SetUpgradeCategoryEffect(UnitPropertyCategoryKeys.attack);
        foreach (var castle in battle.World.Having<MainPlayerCastleTag>().ToList())
            opened.OpenActions.Actions[1].UpdateView(castle.Get<GroupUnits>().Member, DI.Need<BattleUnitsController>());
        Run(1);

        Assert.Equal((3, 3), (Count("post"), Count("castle")));
        Assert.Equal(3, Count("gunner"));
        var look = upgrades.State.MetaPlayerState;
        Assert.Equal(("post", "crook"), (look.CastleSkeletonId, look.CastlePeopleSkeletonId));
        Assert.Equal(
            """{"walls":{"idSkeletonKey":"post"},"crew":{"idSkeletonKey":"crook"}}""",
            upgrades.State.CreateSave()["open_actions"]!["action_items"]![0]!["array"]!.ToJsonString()
        );
        battle.Run();
        Assert.Empty(errors);
    }

    static void Run(int seconds)
    {
        for (var frame = 0; frame < seconds * 60; frame++)
            Loop.Frame();
    }

    static int Count(string look) =>
        DI.Need<BattleUnitsController>().Node.Below<SkeletonView>().Count(v => v.Skeleton.Look?.Name == look);
}
