/*
 * Gives code fixed names for the ids of a scene and the loading screens. Each id must equal one in
 * RouterConfig, whose lookup otherwise logs an error and returns null.
 */
namespace Vendral.GameCore.UI.Routing;

public static class SceneKeys
{
    public static readonly SceneKey game = "851552497f816458aecae4af0a39ea47";
}

public static class LoadingScreenKeys
{
    public static readonly LoadingScreenKey start = "b54467122e425d0a50ccd065a2e893f0";
    public static readonly LoadingScreenKey loading = "f8ba7576302c1b5d23e53ae35fe1ac50";
    public static readonly LoadingScreenKey shop = "01a2e5f0ab68493a03f8255bad215296";
    public static readonly LoadingScreenKey server = "08526a358aa0a00765b56131d9d49f69";
    public static readonly LoadingScreenKey battle = "f79d0202763a2483e5952653b3b4519b";
}
