using Vendral.Game.Data;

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
        foreach (var asset in preset.FXContainers.SelectMany(c => c.Assets))
            if (!Assets.Exists(asset))
                report(new("config/effects", 0, $"{preset.Id}: there is no \"{asset}\""));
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
