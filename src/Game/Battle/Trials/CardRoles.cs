using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Blueprints;
using Vendral.Game.Data;

namespace Vendral.Game.Battle.Trials;

/// <summary>What a player learns of a card by watching it. Read from its blueprint, so a new card needs no entry.</summary>
static class CardRoles
{
    /// <summary>Who reaches further than this stays behind the others.</summary>
    const float ArmsLength = 2;

    extension(UnitInfo card)
    {
        public int Price => card.Data.Needed().Price;
        public bool IsSpell => card.MainClass == ClassType.Skill;
        public bool IsTower => card.MainClass == ClassType.ProtectiveTower;
        public bool IsSquad => card.Data.Needed().Count > 1;
        public bool Shoots => Attack(card).GetComponent<RangeComponent>()?.Range > ArmsLength;
        public bool HitsMany => HasArea(Attack(card));

        /// <summary>Strikes everybody in its reach, not just one.</summary>
        public bool HitsAll =>
            Attack(card).ActionsOnExecute.GetComponent<SelectTargetsAction>()?.CountType == TargetCountType.All;

        /// <summary>Walks ahead, and lasts long enough to cover those who shoot.</summary>
        public bool IsShield => !card.IsTower && !card.IsSquad && !card.Shoots;
    }

    static SkillBlueprintData Attack(UnitInfo card) => card.Data.Needed().GetBaseSkill().Data;

    static bool HasArea(SkillBlueprintData skill) =>
        skill
            .ActionsOnExecute.Components.SelectMany(action => action.All)
            .Any(action =>
                action is RangeAreaSelectTargetsAction or RangeAreaSelectAroundTargetAction
                || action is CreateProjectileAction shot && HasArea(shot.Projectile.Skill)
            );
}
