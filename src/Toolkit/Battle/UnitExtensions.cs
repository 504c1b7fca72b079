using Vendral.Game;
using Vendral.Game.Battle.Components;
using Vendral.Game.Blueprints;

namespace Vendral.Toolkit.Battle;

/// <summary>Finds skills and parts of a unit.</summary>
public static class UnitExtensions
{
    extension(Skills skills)
    {
        /// <summary>Those that run now.</summary>
        public IEnumerable<Entity> CurrentSkills =>
            skills.Entries.ToArray().Select(entry => entry.Entity).Where(skill => skill.Has<ExecutingTag>());

        /// <summary>The place among the skills of its type, or -1; 0 while there is none of it.</summary>
        public int GetSkillIndex(SkillType type, Entity skill)
        {
            var ofType = skills.Entries.ToArray().Where(entry => entry.Type == type).Select(entry => entry.Entity);
            return ofType.ToList() is [_, ..] all ? all.IndexOf(skill) : 0;
        }
    }

    extension(UnitBlueprint unit)
    {
        public string DataId => unit.Data.Id;
        public bool InGame => unit.Data.InGame;

        public SkillBlueprint GetUltimateSkill() => unit.GetSkill(SkillType.Ultimate);

        public SkillBlueprint GetPassiveSkill() => unit.GetSkill(SkillType.Passive);

        /// <summary>None for the skill of another unit.</summary>
        public SkillType GetSkillType(SkillBlueprint skill) =>
            unit.Skills.FirstOrDefault(own => own?.Id == skill.Id)?.SkillType ?? SkillType.None;
    }
}
