using Vendral.Clans.Core;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Chat;

/// <summary>A button of a game's own beside the field of the clan's chat.</summary>
public abstract class FeedCustomActionButton : Component
{
    public abstract string Id { get; }

    /// <summary>The lowest stands first.</summary>
    public abstract int Index { get; }
}

/// <summary>Says which of them there are. This one has none; a game names a derived one in its configuration.</summary>
[Kind]
public class FeedCustomActionController
{
    public event Block? ButtonsUpdated;

    public virtual IReadOnlyList<FeedCustomActionButton> Buttons => [];

    /// <summary>Each time that a chat is made.</summary>
    public virtual void Inject(ClanCore clanCore, FragmentsSystem fragmentsSystem) { }

    public virtual void ButtonAdded(FeedCustomActionButton button) { }

    public virtual void ButtonRemoved(FeedCustomActionButton button) { }

    protected void OnButtonsUpdated() => ButtonsUpdated.SafeInvoke();
}

/// <summary>One button of each template, always.</summary>
public sealed class SimpleFeedCustomActionController : FeedCustomActionController
{
    List<FeedCustomActionButton> preparedButtons = [];

    public string[] ButtonTemplates { get; init; } = [];

    public override IReadOnlyList<FeedCustomActionButton> Buttons => preparedButtons;

    public override void Inject(ClanCore clanCore, FragmentsSystem fragmentsSystem) =>
        preparedButtons = [.. ButtonTemplates.Select(template => Templates.Build<FeedCustomActionButton>(template))];
}

/// <summary>The row that holds them.</summary>
public sealed class FeedCustomActionButtonController : Component
{
    readonly List<FeedCustomActionButton> buttons = [];
    FeedCustomActionController? provider;

    public void Inject(FeedCustomActionController actions)
    {
        provider = actions;
        actions.ButtonsUpdated += UpdateButtons;
        Token.Register(() => actions.ButtonsUpdated -= UpdateButtons);
        UpdateButtons();
    }

    /// <summary>A button that is shown stays, also where another of its id is offered.</summary>
    void UpdateButtons()
    {
        var wanted = provider.Needed().Buttons;
        foreach (var button in buttons.ExceptBy(wanted.Select(b => b.Id), b => b.Id).ToList())
        {
            buttons.Remove(button);
            button.Node.MoveTo(Scenes.Limbo);
            provider.ButtonRemoved(button);
        }
        foreach (var button in wanted.ExceptBy(buttons.Select(b => b.Id), b => b.Id).ToList())
        {
            buttons.Add(button);
            button.Node.MoveTo(Node);
            provider.ButtonAdded(button);
        }
        foreach (var (place, button) in buttons.OrderBy(b => b.Index).Index())
            button.Node.Index = place;
        Node.Active = buttons.Count > 0;
    }
}
