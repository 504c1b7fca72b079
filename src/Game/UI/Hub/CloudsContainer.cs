namespace Vendral.Game.UI.Hub;

/// <summary>A strip of sky across which clouds drift, each on a new way whenever it has left.</summary>
public sealed class CloudsContainer : Component
{
    /// <summary>How far beside the sky a way begins and ends.</summary>
    const float Wings = 80;
    const float LeastDelay = -4;
    const float MostDelay = 10;

    readonly CloudItem[] clouds = [];

    /// <summary>The first clouds are on their way already.</summary>
    protected override void Started()
    {
        foreach (var cloud in clouds)
            PlayAnimation(cloud, Rng.Looks.Range(.15f, .7f));
    }

    protected override void Update()
    {
        foreach (var cloud in clouds)
            if (!cloud.Drift(Loop.Real.Delta, Node.Size.X / 2 + Wings))
                PlayAnimation(cloud, 0);
    }

    void PlayAnimation(CloudItem cloud, float share)
    {
        var scale = 1 + Rng.Looks.Value;
        cloud.Node.Scale = new(Either(scale), scale);
        cloud.Node.Place = new(0, (Rng.Looks.Value - .5f) * Node.Size.Y);
        cloud.StartAnimation(Either(1), Rng.Looks.Range(LeastDelay, MostDelay), share);
        UpdateSortOrder();

        static float Either(float value) => Rng.Looks.Value > .5f ? value : -value;
    }

    /// <summary>A lower cloud is nearer.</summary>
    void UpdateSortOrder()
    {
        foreach (var cloud in clouds.OrderByDescending(c => c.Node.Place.Y))
            cloud.Node.Index = int.MaxValue;
    }
}

public sealed class CloudItem : Image
{
    const float FadeTime = 1;

    readonly float moveDuration = 20;
    float direction;
    float duration;
    float elapsed;

    /// <param name="direction">1 to the right, -1 to the left.</param>
    /// <param name="delay">Seconds that this way takes longer.</param>
    /// <param name="share">How much of it is behind the cloud.</param>
    public void StartAnimation(float direction, float delay, float share)
    {
        (this.direction, duration) = (direction, moveDuration + delay);
        elapsed = duration * share;
        Colour = Colour with { A = 0 };
    }

    /// <summary>False at the end of its way.</summary>
    /// <param name="reach">From the middle of the sky to either end.</param>
    public bool Drift(float seconds, float reach)
    {
        if ((elapsed += seconds) >= duration)
            return false;
        Node.Place = Node.Place with { X = direction * reach * (2 * elapsed / duration - 1) };
        Colour = Colour with { A = Math.Min(1, Math.Min(elapsed, duration - elapsed) / FadeTime) };
        return true;
    }
}
