namespace Vendral.Desktop;

/// <summary>The folders in "profiles": files laid over the content.</summary>
static class Profiles
{
    /// <summary>Switches on all that is off as shipped.</summary>
    public const string Everything = "everything";
}
