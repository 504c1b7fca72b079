/*
 * Opens the developer's store page from a button. The check for that page and the way to it are
 * static, so that AppStoreCard can use both without an instance of the fragment.
 */
using Vendral.Clans.Kit;
using Vendral.GameCore;
using Vendral.GameCore.Features;
using Vendral.GameCore.Features.CoreDefaults;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Landing;

/// <summary>Leads to the makers' page in the store.</summary>
public sealed class GamesFragment : ClanFragment
{
    readonly Button devButton = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.Games;

    public static bool HasDeveloperPage => NativeUtils.HasStorePage(DevStoreId);

    /// <summary>
    /// Read from the feature's parameters at each use, not stored here.
    /// </summary>
    static string DevStoreId => VNGC.Features.Need<CoreDefaultsFeature>().Params.DevStoreId;

    public static void OpenDeveloperPage() => NativeUtils.OpenStore(DevStoreId);

    protected override void Created() => devButton.Clicked += OpenDeveloperPage;
}
