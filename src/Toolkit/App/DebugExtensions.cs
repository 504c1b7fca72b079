namespace Vendral.Toolkit.App;

public static class DebugExtensions
{
    extension(DebugUtils)
    {
        /// <summary>Switches the whole log, the framework's lines too, but no crash reports.</summary>
        public static void SetDebugState(bool state) => Log.On = state;

        public static void Exception(string exceptionMessage) => Logger.Exception(exceptionMessage);

        /// <summary>The names from the topmost object of the scene down to this one.</summary>
        public static string GetSceneTrace(Node? source) =>
            source switch
            {
                null => "",
                { Parent.Parent: not null } => $"{DebugUtils.GetSceneTrace(source.Parent)}/{source.Name}",
                _ => source.Name,
            };
    }

    extension(NativeUtils)
    {
        /// <summary>A computer does not tell which programs it has, so this always leads to the store.</summary>
        public static bool OpenApplication(string? urlScheme, string? appId) => NativeUtils.OpenApplicationStore(appId);
    }
}
