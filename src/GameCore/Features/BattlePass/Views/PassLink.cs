using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>Leads from the page of a pass to another one while that runs, and tells how many rewards wait there.</summary>
public sealed class PassLink : PassView
{
    readonly AddressableSpriteView emblem = null!;
    readonly Label nameText = null!;
    readonly Node waiting = null!;
    readonly Label waitingText = null!;

    public event Action? Clicked;

    protected override void SetUp()
    {
        Node.Name = $"pass{Pass.Id}";
        Node.Need<Button>().Clicked += () => Clicked?.Invoke();
        nameText.Localize(Pass.EventNameKey);
    }

    protected override void UpdateViews()
    {
        var count = Pass.GetWaitingRewards().Count;
        emblem.SetSprite(Pass.Emblem);
        (waiting.Active, waitingText.Text) = (count > 0, $"{count}");
        // the page of a season without its last chance would close at once
        Node.Active =
            Pass is { IsBattlePassStarted: true } and not SeasonBattlePassInstance { IsWithoutLastChance: true };
    }
}
