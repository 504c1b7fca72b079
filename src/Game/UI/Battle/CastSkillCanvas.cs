using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.Battle.Flow;
using Vendral.Game.Battle.Systems;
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
    CardPlacement placement = null!;
    UnitViewController? unitView;

    /// <summary>The view is given to another unit once this one has fallen.</summary>
    Entity caster;

    public override async Task Init()
    {
        await base.Init();
        unitView = router.GetRoutArgData<UnitViewController>(RoutArgKeys.Battle.CastSkill.unitView).Needed();
        caster = unitView.Entity;
        placement = new(DI.Need<IGameSystems>().World);
        castSkillListener.OfferToKeys(placement.Sites.SelectMany(lane => lane));
        castSkillListener.OnClick.Subscribe(OnClick).AddTo(disp);
        cancelButton.OnClick.Subscribe(_ => GoBack()).AddTo(disp);
    }

    protected override void Update()
    {
        if (IsCurrent && !IsCasterThere)
            GoBack();
        var aimed = castSkillListener.Aimed;
        target.Node.Active = aimed != null;
        target.Point = aimed ?? default;
    }

    bool IsCasterThere => caster.Exists && !caster.IsDead();

    void OnClick(Vector2 worldPosition)
    {
        if (placement.LineAt(worldPosition) is not (>= 0 and var line))
            return;
        if (IsCasterThere)
            unitView.Needed().ActivateManualSkill(worldPosition, line);
        GoBack();
    }
}
