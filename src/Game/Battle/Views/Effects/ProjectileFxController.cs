using Vendral.Game.Battle.Components;
using Vendral.GameCore.Core;

namespace Vendral.Game.Battle.Views;

/// <summary>Plays an effect, once it stands at its place, and gives it back when it is over.</summary>
public interface IProjectileFxController
{
    IEnumerable<Emitter> Particles { get; }

    /// <param name="entity">Lives as long as the effect. Its <see cref="Duration"/> holds, if it has one.</param>
    void InjectPlay(Entity entity);

    void ReleaseAsset();
}
