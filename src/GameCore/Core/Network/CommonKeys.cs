namespace Vendral.GameCore.Core;

public static class CommonKeys
{
    /// <summary>What servers are told in the field "os".</summary>
    public const string osName = "and";
}
