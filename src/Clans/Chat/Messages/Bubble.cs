using Vendral.Clans.Core;

namespace Vendral.Clans.Chat.Messages;

/// <summary>A face and what it says, under a name and a date. The player's own stand on the right.</summary>
[SharesNames]
public sealed class Bubble : Component
{
    /// <summary>Of the feed's width.</summary>
    const float WidestShare = .75f;

    /// <summary>Each size of a ground is baked for itself, so there shall be few.</summary>
    const float WidthStep = 30;

    readonly Column bubble = null!;
    readonly Panel ground = null!;
    readonly Node header = null!;
    readonly Label dateText = null!;
    readonly Style? ownStyle;

    /// <summary>What the header needs.</summary>
    readonly float narrowest = 190;

    /// <summary>The same on a narrow screen.</summary>
    readonly float narrowestUpright = 190;
    Style? othersStyle;

    /// <param name="date">In unix seconds.</param>
    /// <param name="contentWidth">What it would take without wrapping.</param>
    public void Show(long date, bool hasHeader, bool isOwn, float contentWidth)
    {
        othersStyle ??= ground.Style;
        ground.Style = isOwn ? ownStyle : othersStyle;
        header.Active = hasHeader;
        dateText.Text = ValidateHelper.ToMessageDate(DateUtils.LocalTime(date));
        var row = Node.Need<Row>();
        (row.Reverse, row.Align) = isOwn ? (true, Align.UpperRight) : (false, Align.UpperLeft);
        var wanted = MathF.Ceiling((contentWidth + bubble.Padding.Both(0) + 1) / WidthStep) * WidthStep;
        var least = ClanChatMessage.IsScreenWide ? narrowest : narrowestUpright;
        var width = Math.Max(least, Math.Min(wanted, Node.Size.X * WidestShare));
        bubble.Node.Need<Sizing>().Preferred = new(width, -1);
        Layout.Touch(Node);
    }
}
