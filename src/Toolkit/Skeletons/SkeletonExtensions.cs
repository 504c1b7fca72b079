using Vendral.Toolkit.Text;

namespace Vendral.Toolkit.Skeletons;

/// <summary>More that can be asked of a shown figure, and objects that follow its points.</summary>
public static class SkeletonExtensions
{
    extension(SkeletonPoint point)
    {
        /// <summary>Below 0 while the figure looks to the left.</summary>
        public float ScaleX => point.View.Skeleton.Flip * MathF.Sign(point.View.Node.ToWorld.GetDeterminant());

        /// <summary>From between the feet, in the world's units.</summary>
        public Vector2 LocalVector2 => point.WorldVector2 - point.View.Node.World;

        /// <summary>From the point to the joint that carries it.</summary>
        public Vector2 Direction =>
            Vector2.Transform(point.View.Skeleton.Carrier(point.SlotName)?.Place ?? default, point.View.Node.ToWorld)
            - point.WorldVector2;

        /// <summary>How far its bone is stretched now; animations hide a part with 0.</summary>
        public Vector2 Scale => new(point.View.Skeleton.Carrier(point.SlotName)?.Stretch ?? 1);
    }

    extension(SkeletonUtils)
    {
        /// <summary>The number after the last "-" in the name of a point or an event; 0 without one.</summary>
        public static int TryParseId(string text) => ParseExtensions.IntParse(text[(text.LastIndexOf('-') + 1)..]);

        /// <summary>All points with this text in their name, such as "hit" for "hit-1" and "hit-2".</summary>
        public static IEnumerable<SkeletonPoint> GetPoints(SkeletonView view, string pointKey) =>
            from name in view.Skeleton.Look?.PointNames ?? []
            where SkeletonUtils.HasKey(name, pointKey)
            select new SkeletonPoint(SkeletonUtils.TryParseId(name), view, name);

        /// <summary>Whether the figure has an animation of exactly this name.</summary>
        public static bool HasKey(SkeletonView view, string? aniKey) =>
            SkeletonUtils.FindAnimation(view.Skeleton.Look, aniKey) != null;

        /// <summary>Seconds; 0 for an unknown animation.</summary>
        public static float GetDuration(SkeletonView view, string? aniKey) =>
            SkeletonUtils.FindAnimation(view.Skeleton.Look, aniKey)?.Length ?? 0;

        /// <summary>Keeps an object at the point from now on.</summary>
        public static void CreatePointFollower(Node gameObject, SkeletonPoint? point, SkeletonView renderer)
        {
            if (point != null)
                gameObject.Add(new FollowBone { View = renderer, Name = point.SlotName });
        }

        public static void RemovePointFollower(Node gameObject, SkeletonPoint? point)
        {
            foreach (var follower in gameObject.Components.OfType<FollowBone>().ToList())
                if (follower.Name == point?.SlotName)
                    follower.Remove();
        }
    }
}
