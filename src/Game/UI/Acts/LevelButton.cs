using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Acts;

public enum LevelState
{
    Current,
    Open,
    Locked,
}

/// <summary>One wave of an act. The chosen one glows.</summary>
public sealed class LevelButton : UIButton
{
    /// <summary>Of each second; the glow dies down in the rest.</summary>
    const float RiseTime = .7f;

    /// <summary>What is seen in each <see cref="LevelState"/>, in their order.</summary>
    readonly Node[] views = [];
    readonly Fade glow = null!;
    readonly Label level = null!;
    readonly Node keyInfo = null!;
    float glowTime;

    public void Init(int index) => (level.Text, Node.Name) = ($"{index + 1}", $"wave{index + 1}");

    public void UpdateView(LevelState state, bool hasKeys)
    {
        for (var i = 0; i < views.Length; i++)
            views[i].Active = i == (int)state;
        Interactable = state != LevelState.Locked;
        (keyInfo.Active, glow.Node.Active) = (hasKeys, state == LevelState.Current);
        (glow.Alpha, glowTime) = (0, 0);
    }

    protected override void Update()
    {
        glowTime = (glowTime + Loop.Real.Delta) % 1;
        glow.Alpha = glowTime < RiseTime ? glowTime / RiseTime : (1 - glowTime) / (1 - RiseTime);
    }
}
