namespace Vendral.Clans.Donations;

/// <summary>Lets the picture of a resource fly from one place to another, where it vanishes.</summary>
static class ResourceFlight
{
    const float Time = .45f;
    const float Swell = 1.2f;
    const float Bounced = 1.12f;
    const float BounceTime = .09f;

    /// <param name="layer">What it flies in: nothing that arranges its children.</param>
    /// <returns>Ends when it has arrived.</returns>
    public static async Task Fly(
        this ResourceView picture,
        GameResource resource,
        Node from,
        ResourceView to,
        Node layer
    )
    {
        var flying = picture.Node.Copy(layer);
        (flying.Active, flying.Pivot) = (true, new(.5f));
        flying.Need<ResourceView>().Show(resource);
        var start = from.WorldRect.Centre;
        flying.World = start;
        var small = flying.Scale;
        await new Sequence(flying)
            .Then(Tween.To(flying, () => 0, Place, 1, Time).Ease(Ease.InOutQuad))
            .With(flying.Grow(small * Swell, Time / 2).Ease(Ease.OutQuad))
            .With(flying.Grow(small, Time / 2).Ease(Ease.InQuad).Delay(Time / 2))
            .On(Loop.Real);
        flying.Destroy();
        if (to.Gone)
            return;
        to.Receive();
        Bounce(to.Node);

        void Place(float share)
        {
            if (!to.Gone)
                flying.World =
                    Vector2.Lerp(start, to.Node.WorldRect.Centre, share) + new Vector2(0, 40 * share * (1 - share) * 4);
        }
    }

    static void Bounce(Node node)
    {
        Tween.Stop(node, complete: true);
        new Sequence(node)
            .Then(node.Grow(node.Scale * Bounced, BounceTime))
            .Then(node.Grow(node.Scale, BounceTime))
            .On(Loop.Real);
    }
}
