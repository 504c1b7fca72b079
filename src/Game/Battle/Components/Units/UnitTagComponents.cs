using Vendral.Game.Blueprints;

namespace Vendral.Game.Battle.Components;

// Authors put a tag on a unit or skill by naming it.

public sealed class BossTagComponent : EcsComponent<BossTag>;

public sealed class CastleTagComponent : EcsComponent<CastleTag>;

public sealed class CastleSummonTagComponent : EcsComponent<CastleSummonTag>;

public sealed class LimitedByLineComponent : EcsComponent<LimitedByLineTag>;

public sealed class NoSummonerTagComponent : EcsComponent<NoSummonerTag>;

public sealed class NotTargetTagComponent : EcsComponent<NotTargetTag>;

public sealed class NotTargetDestroyTagComponent : EcsComponent<NotTargetDestroyTag>;

public sealed class NotJumpAfterDeathTagComponent : EcsComponent<NotJumpAfterDeathTag>;
