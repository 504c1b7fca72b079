using Vendral.Game.Meta.Chests;
using Vendral.Game.State;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Game.UI.Hub;

/// <summary>One place for a won chest: free, or with a chest that waits, opens or is open.</summary>
public sealed class ChestSlot : UIButton
{
    const float AlertTime = 2;

    readonly Node empty = null!;

    /// <summary>All that is seen of a chest.</summary>
    readonly Node item = null!;
    readonly Image icon = null!;

    /// <summary>What is seen in each <see cref="ChestStatus"/>, in their order.</summary>
    readonly Node[] views = [];
    readonly Countdown[] timer = [];

    /// <summary>Only one chest opens at a time.</summary>
    readonly Node anotherChestAlert = null!;
    readonly LazyInject<ChestsManager> chests = new();

    public ChestSaveData? Chest { get; private set; }

    public void Show(ChestSaveData? chest)
    {
        Chest = chest;
        CancelAnimation();
        (item.Active, empty.Active) = (chest != null, chest == null);
        Interactable = Node.Need<Panel>().On = chest != null;
        if (chest == null)
            return;
        icon.Sprite = ChestIcons.Get(chest.Tier);
        if (chest.Status != ChestStatus.Locked)
            ChestIcons.PrepareFigure(Node, chest.Tier);
        for (var i = 0; i < views.Length; i++)
            views[i].Active = i == (int)chest.Status;
        foreach (var countdown in timer)
            countdown.Run(() => chests.Value.GetRemainingTime(chest));
    }

    public void ShowAnotherChestAlert()
    {
        anotherChestAlert.Active = true;
        Tween.Later(this, AlertTime, CancelAnimation).On(Loop.Real);
    }

    public void CancelAnimation()
    {
        Tween.Stop(this);
        anotherChestAlert.Active = false;
    }
}

static class ChestIcons
{
    /// <summary>The fixed first chests, of tier 0, look like the plainest ones, and so do those without a picture.</summary>
    public static int Shown(int tier) => tier > 0 && Assets.Load<Sprite>(Picture(tier)) != null ? tier : 1;

    public static Sprite Get(int tier) => Sprite.Parse(Picture(Shown(tier)));

    public static Look? Figure(Node wearer, int tier) => Wardrobe.Take(wearer, $"{Look.Folder}chest_{Shown(tier)}");

    static string Picture(int tier) => $"art/icons#chest_{tier}";

    /// <summary>No curtain hides the screen on which a chest is opened, so its figure has to be ready before.</summary>
    public static void PrepareFigure(Node wearer, int tier) => Wardrobe.Prepare(Figure(wearer, tier), null, 1);
}
