using Vendral.GameCore;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Shared;

// What moves while the player waits, for as long as it is seen.

/// <summary>A word with ever more dots behind it.</summary>
public sealed class LoadingText : Component
{
    readonly LocalizeKey key = new();
    readonly Label text = null!;
    readonly float dotDelay = .4f;
    readonly int dotCount = 3;
    double begun;
    int dotCounter;

    protected override void Enabled() => (begun, dotCounter) = (Loop.Real.Now, 0);

    protected override void Update()
    {
        var dots = 1 + (int)((Loop.Real.Now - begun) / dotDelay) % dotCount;
        if (dots == dotCounter)
            return;
        dotCounter = dots;
        text.Text = VNGC.Localization.Get(key) + new string('.', dots);
    }
}
