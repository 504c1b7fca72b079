/*
 * Small parts of a quest's row and of a chest's picture, which their owners drive through setters.
 * They keep no copy of the quest: each call writes the given status, count or type straight onto
 * the nodes. The keys counter hands the status on to the colour controller on its label's node,
 * which picks either the mark of the most valuable or the colour of the status.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.Quests.Views;

/// <summary>A number on a quest's row.</summary>
public class QuestCounterController : Component
{
    protected readonly Label counterLabel = null!;

    public void SetRootActive(bool isActive) => Node.Active = isActive;

    public void SetCount(int count) => counterLabel.Text = $"{count}";
}

public sealed class QuestKeysCounterController : QuestCounterController
{
    readonly AddressableSpriteView keyImage = null!;

    public void SetImage(AddressableSprite? sprite)
    {
        // Only an empty image is filled, so a row that is shown again keeps its first sprite.
        if (keyImage.Sprite == null)
            keyImage.SetSprite(sprite);
    }

    public void SetState(QuestRewardStatus status, bool mostValuable)
    {
        counterLabel.Node.Need<QuestValuableGraphicsColorController>().SetState(status, mostValuable);
        // Hidden graphics are included, so one that is shown later already has the right look. The
        // same line clears the grey when a row goes on to a quest that was not taken.
        foreach (var graphic in Node.Below<Graphic>(inactive: true))
            graphic.Grey = status.RewardTaken();
    }
}

/// <summary>Tints what is drawn on its object by the state of the quest.</summary>
public class QuestsGraphicsColorController : Component
{
    readonly Colour defaultHeaderColor = Colour.White;
    readonly Colour canTakeHeaderColor = Colour.White;
    readonly Colour takenHeaderColor = Colour.White;

    public void SetState(QuestRewardStatus status) =>
        Node.Need<Graphic>().Colour = status switch
        {
            QuestRewardStatus.CanTake => canTakeHeaderColor,
            QuestRewardStatus.Taken => takenHeaderColor,
            _ => defaultHeaderColor,
        };
}

public sealed class QuestValuableGraphicsColorController : QuestsGraphicsColorController
{
    readonly Colour mostValuableColor = Colour.White;

    public void SetState(QuestRewardStatus status, bool mostValuable)
    {
        // The mark outranks the status: when it is set, the colours for CanTake and Taken are not
        // used.
        if (mostValuable)
            Node.Need<Graphic>().Colour = mostValuableColor;
        else
            SetState(status);
    }
}

/// <summary>Shows one of its children: the picture that is named as the type of the chest.</summary>
public class BaseQuestChestController : Component
{
    public void SetData(string chestType, bool locked)
    {
        // The name must equal the type exactly; if none does, no picture is left showing. Hidden
        // pictures are greyed as well, so each child needs a Graphic.
        foreach (var picture in Node.Children)
            (picture.Active, picture.Need<Graphic>().Grey) = (picture.Name == chestType, locked);
    }
}

public sealed class BaseQuestsBlockChestController : BaseQuestChestController;
