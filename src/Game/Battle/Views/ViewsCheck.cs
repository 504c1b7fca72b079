using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Finds what units, effects and sounds would lack in a battle.</summary>
static class ViewsCheck
{
    public static void Run(Action<Fault> report)
    {
        var data = new DataSet("config");
        if (data.Get<UnitsViewConfig>() is { } views)
            foreach (var look in views.SkeletonsData)
                Check(views, look, report);
        foreach (var preset in data.All<FXPreset>())
        {
            foreach (var asset in preset.FXContainers.SelectMany(c => c.Assets).Where(asset => !Assets.Exists(asset)))
                Report(preset, $"there is no \"{asset}\"");
            var effects = (preset as IPreloadable)?.Effects ?? [];
            foreach (var asset in effects.SelectMany(c => c.Assets).Where(Assets.Exists))
                if (!Plays(asset))
                    Report(preset, $"\"{asset}\" is no effect");
        }
        FindLostPresets(data, report);
        if (
            data.Get<BattleConfig>() is { } battle
            && battle.BattleSpeeds.ElementAtOrDefault(battle.DefaultBattleSpeedIndex) <= 0
        )
            Report(battle, "no battle could begin: \"defaultBattleSpeedIndex\" finds no speed in \"battleSpeeds\"");

        void Report(object authored, string text)
        {
            foreach (var fault in data.Fault(authored, text).Faults)
                report(fault);
        }
    }

    /// <summary>A blow that wants to show anything else would fail, and its skill with it.</summary>
    static bool Plays(string asset)
    {
        var template = Templates.Build(asset, Scenes.Limbo);
        var plays = template.Get<IProjectileFxController>() != null;
        template.Destroy();
        return plays;
    }

    /// <summary>Code asks for these, and goes on in silence without them.</summary>
    static void FindLostPresets(DataSet data, Action<Fault> report)
    {
        var known = data.All<FXPreset>().Select(preset => preset.Id).ToHashSet();
        IEnumerable<BaseKey> asked =
        [
            .. KeyNames.In<MusicKey>(typeof(MusicKeys)).Values,
            .. KeyNames.In<SfxKey>(typeof(SfxKeys)).Values,
            .. KeyNames.In<VfxKey>(typeof(VfxKeys.Base)).Values,
        ];
        foreach (var key in asked.Where(key => !known.Contains($"{key}")))
            report(new("config/effects", 0, $"there is no preset \"{key}\", for which the game asks"));
    }

    static void Check(UnitsViewConfig views, SkeletonViewData look, Action<Fault> report)
    {
        var info = new SkeletonViewInfo(look, views, Scenes.Limbo);
        if (info.Skeleton is not { } skeleton)
        {
            report(new("config/looks", 0, $"{look.Id}: there is no figure"));
            return;
        }
        for (var type = AnimationType.Idle; type <= AnimationType.Skill; type++)
            if (info.GetAnimationName(type) is not { } name || !skeleton.Animations.Contains(name))
                report(new("config/looks", 0, $"{look.Id}: the figure has no animation for {type}"));
    }
}
