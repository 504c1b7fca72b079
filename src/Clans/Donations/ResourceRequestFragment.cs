using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Fragments;
using Vendral.GameCore.UI.Lists;

namespace Vendral.Clans.Donations;

/// <summary>The player chooses what he asks his clan for. One click asks, and closes the page when that has worked.</summary>
public sealed class ResourceRequestFragment : ClanFragment
{
    readonly VerticalInfiniteController controller = null!;

    public override ClanFragmentKind Kind => ClanFragmentKind.ResourceRequest;

    protected override void Started()
    {
        base.Started();
        controller.Adapter = new RequestResourceInfiniteAdapter(this, Core.State.Warehouse.Needed());
    }

    sealed class RequestResourceInfiniteAdapter(ResourceRequestFragment fragment, Warehouse warehouse) : InfiniteAdapter
    {
        readonly List<GameResource> resources = warehouse.GenerateAvailableResourcesList();

        /// <summary>From the click on, unless nothing came of it.</summary>
        bool requestsLocked;

        public override bool IsValidIndex(int index) => index >= 0 && index < resources.Count;

        public override void BindItem(Node item, int index, int type)
        {
            var row = item.Need<GameResourceItem>();
            row.SetData(resources[index], canAsk: !requestsLocked);
            row.OnClick ??= resource => OnResourceSelected(resource).Forget();
        }

        async Task OnResourceSelected(GameResource resource)
        {
            if (requestsLocked)
                return;
            requestsLocked = true;
            fragment.ShowLoader();
            var result = await warehouse.RequestResource(resource);
            if (fragment.Gone)
                return;
            if (result.Success)
            {
                fragment.CloseRequest();
                return;
            }
            requestsLocked = !warehouse.IsRequestAvailableByTime();
            fragment.HideLoader();
            fragment.controller.Reset();
            fragment.Report(nameof(OnResourceSelected), "CLANS_ERROR_COMMON_TITLE")(result);
        }
    }
}

/// <summary>A resource, what the player has of it, and what he will have when the clan has filled his request.</summary>
public sealed class GameResourceItem : Component
{
    readonly ResourceView resourceView = null!;
    readonly Label nameText = null!;
    readonly Label currentAmountText = null!;
    readonly Label resultAmountText = null!;
    readonly Button button = null!;
    readonly Node askMark = null!;
    GameResource? shown;

    public Block<GameResource>? OnClick { get; set; }

    public void SetData(GameResource resource, bool canAsk)
    {
        shown = resource;
        button.Interactable = askMark.Active = canAsk;
        var game = ClanCore.Current.Game;
        var current = game.GetCurrentAmountOfResources(resource);
        resourceView.Show(resource);
        nameText.Localize(resource.NameKey);
        currentAmountText.Text = game.AmountToPrettyString(current);
        resultAmountText.Text = game.AmountToPrettyString(current + game.GetRequestingAmountOfResources(resource));
    }

    protected override void Created() => button.Clicked += () => OnClick.SafeInvoke(shown.Needed());
}
