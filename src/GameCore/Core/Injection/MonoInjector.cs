namespace Vendral.GameCore.Core;

/// <summary>Puts what a template names into a root, under its own type, when that root is made.</summary>
public sealed class MonoInjector : Component
{
    Component[] behaviours = [];
    object[] scriptables = [];
    string injectTag = "core";

    public string InjectTag
    {
        get => injectTag;
        set => injectTag = value;
    }

    protected override void Created() => DInjector.OnRootCreated += Inject;

    protected override void Destroyed() => DInjector.OnRootCreated -= Inject;

    void Inject(CompositionRoot root)
    {
        if (root.Tag != injectTag)
            return;
        foreach (var obj in behaviours.Concat(scriptables))
            root.Add(obj.GetType(), obj);
    }
}
