namespace Vendral.Game.Battle.Views;

// What becomes of the parts of an effect while it plays. They begin anew with every use.

/// <summary>Lets parts begin later than the others.</summary>
public sealed class DelayActivateContainer : Component
{
    sealed class DelayData
    {
        public int DelayFrame { get; set; }
        public Node Root { get; set; } = null!;
    }

    readonly DelayData[] datas = [];

    protected override void Enabled()
    {
        foreach (var data in datas)
            Tween.Later(this, data.DelayFrame * Engine.Loop.Step, () => data.Root.Active = true);
    }

    protected override void Disabled()
    {
        Tween.Stop(this);
        foreach (var data in datas)
            data.Root.Active = false;
    }
}

/// <summary>Starts particles that do not begin by themselves, whenever its object is switched on.</summary>
public sealed class ProjectileVfxActivatorController : Component
{
    readonly Emitter[] particleSystem = [];

    protected override void Enabled()
    {
        foreach (var emitter in particleSystem)
            emitter.Play();
    }
}

/// <summary>Fades particles in or out.</summary>
public sealed class FadeVfxContainer : Component
{
    sealed class FadeVfxContainerParameters
    {
        public Emitter ParticleSystem { get; set; } = null!;
        public float StartPause { get; set; }
        public float FadeDuration { get; set; }
        public float StartAlpha { get; set; }
        public float EndAlpha { get; set; }
    }

    readonly FadeVfxContainerParameters[] parameters = [];

    protected override void Enabled()
    {
        foreach (var part in parameters)
        {
            var emitter = part.ParticleSystem;
            emitter.Alpha = part.StartAlpha;
            Tween
                .To(this, () => emitter.Alpha, v => emitter.Alpha = v, part.EndAlpha, part.FadeDuration)
                .Delay(part.StartPause);
        }
    }

    protected override void Disabled() => Tween.Stop(this);
}

/// <summary>Has parts that are seen while the effect is shown, and others that are seen while it is hidden.</summary>
public sealed class VfxViewContainer : Component
{
    public enum State
    {
        Visible = 0,
        InVisible = 1,
    }

    sealed class VfxViewParam
    {
        public Emitter Container { get; set; } = null!;
        public State State { get; set; }
        public float FadeDuration { get; set; }
    }

    readonly VfxViewParam[] param = [];

    public void SwitchState(State state)
    {
        Tween.Stop(this);
        foreach (var part in param)
        {
            var (emitter, isShown) = (part.Container, part.State == state);
            emitter.Node.Active |= isShown;
            Tween
                .To(this, () => emitter.Alpha, v => emitter.Alpha = v, isShown ? 1 : 0, part.FadeDuration)
                .OnEnd(() => emitter.Node.Active = isShown);
        }
    }

    protected override void Enabled() => SwitchState(State.Visible);
}
