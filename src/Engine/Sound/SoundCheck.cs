namespace Vendral.Engine;

/// <summary>Looks for faults in the files of all sounds and music.</summary>
public static class SoundCheck
{
    public static void Add() =>
        Check.Add(
            "sounds",
            report =>
            {
                foreach (var fault in new DataSet(Clip.Folder).Faults())
                    report(fault);
                foreach (var file in Assets.List(Clip.Folder, ".json"))
                    Check.OrStandIn(() => Clip.Read(file), () => null);
            }
        );
}
