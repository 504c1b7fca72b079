using Vendral.Game.Data;
using Vendral.GameCore.Core;

namespace Vendral.Game.Blueprints;

// One for each type of value; those of the battle's enumerations stand beside them.

public sealed class BoolOverrideData : OverrideData<bool>;

/// <summary>Also serves fields that hold an enumeration.</summary>
public sealed class IntOverrideData : OverrideData<int>;

public sealed class LongOverrideData : OverrideData<long>;

public sealed class FloatOverrideData : OverrideData<float>;

public sealed class DoubleOverrideData : OverrideData<double>;

public sealed class StringOverrideData : OverrideData<string>;

public sealed class ColorOverrideData : OverrideData<Colour>;

public sealed class LocalizeKeyOverrideData : OverrideData<LocalizeKey>;

public sealed class AddressableOverrideData : OverrideData<AddressableSprite>;

public sealed class UnitBlueprintOverrideData : OverrideData<UnitBlueprintData>;

public sealed class AttackFXPresetOverrideData : OverrideData<AttackFXPreset>;

public sealed class DeathFXPresetOverrideData : OverrideData<DeathFXPreset>;

public sealed class VFXPresetOverrideData : OverrideData<VFXPreset>;

public sealed class SFXPresetOverrideData : OverrideData<SFXPreset>;
