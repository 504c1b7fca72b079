namespace Vendral.Engine;

/// <summary>Finds what is wrong with looks: unreadable files, missing drawings, parts that hang on no bone.</summary>
public static class LookCheck
{
    public static void Add() =>
        Check.Add(
            "looks",
            report =>
            {
                foreach (var file in Assets.List(Look.Folder.TrimEnd('/'), ".json").Where(f => !f.Key.Contains("/_")))
                    Run(file, report);
            }
        );

    static void Run(AssetFile file, Action<Fault> report)
    {
        var look = Check.OrStandIn(() => Look.Read(file), () => Look.StandIn(file));
        foreach (var part in look.PartNames.Except(look.Rig.Drawn.Select(b => look.Rig.Bones[b].Name)))
            report(new(file.Name, 0, $"the rig has no bone for the part \"{part}\""));
    }
}
