namespace Vendral.Toolkit.Injection;

/// <summary>Puts what a template names into a root, under its own type, when that root is made.</summary>
public sealed class MonoInjector : Component
{
    Component[] behaviours = [];

    /// <summary>Settings, by their paths below the content's "config".</summary>
    string[] scriptables = [];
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
        foreach (var behaviour in behaviours)
            root.Add(behaviour.GetType(), behaviour);
        if (scriptables.Length == 0)
            return;
        var settings = new DataSet("config");
        foreach (var path in scriptables)
            if (settings.Get<object>(path) is { } config)
                root.Add(config.GetType(), config);
            else
                Log.Error(ToString(), $"There are no settings \"{path}\".");
    }
}
