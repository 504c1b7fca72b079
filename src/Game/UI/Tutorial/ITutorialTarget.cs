using Vendral.Game.Data;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Tutorial;

/// <summary>A screen at whose buttons the tutorial can point.</summary>
public interface ITutorialTarget
{
    /// <summary>The button by which the player does what a step asks; null where the screen has none for it.</summary>
    UIButton? GetTriggerTarget(TutorialTriggerKey key);
}
