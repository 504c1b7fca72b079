using Vendral.Game.Scenery;

namespace Vendral.Game.Battle.Views;

/// <summary>Bakes what templates show, in the sizes in which the camera will show it.</summary>
/// <param name="pixelsPerUnit">Virtual pixels to a unit of the world.</param>
sealed class StagePictures(float pixelsPerUnit)
{
    /// <summary>Particles swell a little beyond their height.</summary>
    const float Swelling = 1.15f;

    /// <summary>Of its height: a particle smaller than this may show in a size that was baked for a larger one.</summary>
    const float Shrinking = 0.3f;

    /// <summary>What walks may turn round, and then its light is baked from the other side.</summary>
    public Task Prepare(SkeletonViewInfo info, string skin)
    {
        if (info.Skeleton is not { } look)
            return Task.CompletedTask;
        var scale = Scale(info.Prefab.Below<SkeletonView>(true).First());
        bool[] ways = info.Prefab.Get<UnitMoveController>() == null ? [false] : [false, true];
        return Task.WhenAll(ways.Select(mirrored => look.Prepare(skin, scale, mirrored)));
    }

    public Task Prepare(Node template) => Task.WhenAll(template.Below<Graphic>(true).Select(Prepare));

    Task Prepare(Graphic graphic)
    {
        var scale = Scale(graphic);
        switch (graphic)
        {
            case Emitter { Sprite: { } sprite } emitter:
                var width = emitter.Tall * scale * sprite.Size.X / sprite.Size.Y;
                return sprite.Prepare(width.X * Shrinking, width.Y * Swelling);
            case Image { Sprite: { } sprite } image:
                return sprite.Prepare(image.Node.Rect.Width * scale, image.Node.Rect.Width * scale * Swelling);
            case UnitBase stand:
                var (least, most) = (scale * UnitBase.Widths.X, scale * UnitBase.Widths.Y);
                Sprite[] sprites = [stand.Ours, stand.Theirs, stand.Filling];
                return Task.WhenAll(sprites.Select(sprite => sprite.Prepare(least, most)));
            case SkeletonView { Skeleton: { Look: { } look } skeleton }:
                return look.Prepare(skeleton.Skin, scale, false);
            case SceneryView scenery:
                return scenery.Prepare(scale);
            default:
                return Task.CompletedTask;
        }
    }

    float Scale(Graphic graphic) => graphic.Node.ToWorld.M11 * pixelsPerUnit;
}
