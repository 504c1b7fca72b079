using Vendral.Game.Data;
using Vendral.Game.Meta.Perks;
using Vendral.Game.Meta.Wallet;

namespace Vendral.Game.Meta.Labs;

// What the entities of the laboratory carry.

public readonly record struct LabContainer(LabInfo Lab, LevelRunner Runner) : IPerkContainer
{
    public string Id => Lab.Id;
}

public readonly record struct MainLabContainer(MainLabInfo MainLab);

/// <summary>The main lab that has to be open before this lab can be.</summary>
public readonly record struct IdMainLab(int Id);

public readonly record struct LabViewValuesModel(ILabValuesViewModel ViewModel);

/// <summary>Alone on an entity: a screen that lists the labs, for as long as it also has the tag of what is rendered.</summary>
public readonly record struct ContainerLabReference(ILabTabController TabController);

/// <summary>For one frame, on that entity: its rows are to go.</summary>
public struct ReleaseViewTag;

public readonly record struct LabLevel(int CurrentLevel) : IPerkLevel;

public readonly record struct LabNextLevel(int NextLevel);

/// <summary>The percentages that the lab adds.</summary>
public struct LabUpgradeValues
{
    public Dictionary<UnitPropertyKey, float>? UnitPropertyValues;
}

/// <summary>The next level waits for this fee.</summary>
public readonly record struct LabPay(Price Price);

/// <summary>The learning can be cut short, for this price a part.</summary>
public readonly record struct LabPayAcceleration(Price Price);

/// <summary>For one frame: the player wants to pay whichever of the two is on offer.</summary>
public struct TryLabPayTag;

/// <summary>On the main lab and on each of its labs.</summary>
public struct MainLabOpenTag;

public struct LabOpenTag;

public struct LabLevelMaxTag;

public struct LabCreateTriggersTag;

/// <summary>Its percentage has risen, and nobody was told yet.</summary>
public struct LabUpgradeEventTag;

/// <summary>It is learning.</summary>
public struct LabTimerProgressTag;

/// <summary>Its learning takes one of the places.</summary>
public struct LabProgressLearnLimitTag;

/// <summary>The places that every player has are taken.</summary>
public struct LabLockedLearnTag;

/// <summary>No subscriber's place is left for this player either.</summary>
public struct LabLockedLearnSubTag;

/// <summary>A subscriber's place is free for him.</summary>
public struct LabAvailableLearnSubTag;

/// <summary>One would be, if he subscribed.</summary>
public struct LabPaySubToLearnTag;
