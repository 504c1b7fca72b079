using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Views;
using Vendral.Game.Data;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Asks where a figure is to use an ultimate skill that needs a place.</summary>
public sealed class CastSkillCanvas : BattleOverlay
{
    readonly CastSkillListener castSkillListener = null!;
    readonly UIButton cancelButton = null!;
    readonly FieldMark target = null!;
    UnitViewController? unitView;

    /// <summary>The view is given to another unit once this one has fallen.</summary>
    Entity caster;

    public override async Task Init()
    {
        await base.Init();
        unitView = router.GetRoutArgData<UnitViewController>(RoutArgKeys.Battle.CastSkill.unitView).Needed();
        caster = unitView.Entity;
        castSkillListener.OnClick.Subscribe(OnClick).AddTo(disp);
        cancelButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
    }

    protected override void Update()
    {
        if (IsCurrent && !IsCasterThere)
            GoBack();
        var pointed = castSkillListener.Pointed;
        target.Node.Active = pointed != null;
        target.Point = pointed ?? default;
    }

    bool IsCasterThere => caster.Exists && !caster.IsDead();

    void OnClick(Vector2 worldPosition)
    {
        if (IsCasterThere)
            unitView.Needed().ActivateManualSkill(worldPosition, GetLineOfPoint(worldPosition));
        GoBack();
    }

    static int GetLineOfPoint(Vector2 position) =>
        DI.Need<LocationsController>()
            .Lines.Index()
            .MinBy(line => Math.Abs(line.Item.EnemyCastlePoint.World.Y - position.Y))
            .Index;
}
