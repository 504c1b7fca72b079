using Vendral.Game.Blueprints;
using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Components;

public struct GeneralBuffTag;

/// <summary>Strengthens the hero's companions as long as he lives.</summary>
public sealed class BuffHeroSquadEffectComponent : EffectComponent<BuffHeroSquadEffectTask>
{
    public IReadOnlyList<UnitPropertyKey> PropertyKeyList { get; init; } = [];

    protected override BuffHeroSquadEffectTask CreateTask(OverridesContainer? overrides) =>
        new() { PropertyKeys = overrides.GetValue(this, PropertyKeyList) };
}

public sealed class BuffHeroSquadEffectTask : BuffEffectTask<GeneralBuffTag>
{
    int holders;
    float shown;

    protected override bool IsAura => true;

    protected override void Change(Entity target, PercentData buff, bool isOn)
    {
        Change<Health>(target, buff, isOn);
        Change<Power>(target, buff, isOn);
    }

    // the properties show it once, however many companions have it

    protected override void ShowBuff(Entity invoker, float buff)
    {
        if (holders++ > 0)
            return;
        shown = buff;
        base.ShowBuff(invoker, buff);
    }

    protected override void HideBuff(float buff)
    {
        if (--holders > 0)
            return;
        DebugUtils.LogMsg(this, $"RemoveBuff {shown}");
        base.HideBuff(shown);
    }
}
