namespace Vendral.Game.Battle.Components;

// What a skill's entity says about its state, and how it may be activated.

/// <summary>A hidden skill may begin without the player.</summary>
public struct AutoActivateTag;

/// <summary>The player asked for it: it comes before others, and an ultimate one begins whatever its conditions.</summary>
public struct PlayerActivateTag;

/// <summary>Never chosen.</summary>
public struct MutedTag;

/// <summary>For one frame: the run begins without asking the conditions.</summary>
public struct SkipConditionsTag;

/// <summary>Runs only while its owner is dead.</summary>
public struct ExecutablePostDeathTag;

/// <summary>Goes on when another skill of its owner begins.</summary>
public struct SkipAnimationTag;

/// <summary>The player has to choose a place for it.</summary>
public struct NeedToManualSelectPosition;

/// <summary>The owner stands where it can reach the target.</summary>
public struct InRangeTag;
