/*
 * Tests composition roots, which hold services by type under a tag and pass a failed lookup on to
 * the root they depend on. Further tests cover refused dependencies, services that a template
 * delivers to a root not yet made, and lazy lookups. Roots are created through the static
 * DInjector and reached by tag through DI, so the order of creating, linking and adding matters.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class InjectionTests : IDisposable
{
    readonly Context game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_root_asks_the_root_it_depends_on_for_what_it_lacks()
    {
        var core = DInjector.CreateCompositionRoot("core")!;
        var own = DInjector.CreateCompositionRoot("game")!;
        DInjector.SetRootDependency(own, "core");
        DI.Add("of core", "core");
        DI.Add(new Version(1, 0), "core");
        DI.Add(new Version(2, 0), "game");
        // A text is registered under Uri on purpose: asking for a Uri then gives null instead of a
        // failed cast.
        core.Add(typeof(Uri), "no address");

        Assert.Equal("of core", DI.Get<string>("game"));
        // The root's own 2.0 wins over the 1.0 of its dependency. IComparable finds nothing
        // although a string implements it, so the lookup goes by the registered type.
        Assert.Equal(new(2, 0), DI.Get<Version>("game"));
        Assert.Null(DI.Get<IComparable>("core"));
        Assert.Null(own.Get<Uri>());

        // Once core is gone, own still answers for what it holds itself and gives null for the
        // rest. Asking by the destroyed tag throws.
        DInjector.DestroyCompositionRoot(core);
        Assert.Null(own.Get<string>());
        Assert.Equal(new(2, 0), own.Get<Version>());
        Assert.Throws<KeyNotFoundException>(() => DI.Get<string>("core"));
        Assert.False(DInjector.HasRootWithTag("core"));
    }

    [Fact]
    public void A_refused_dependency_is_told_and_changes_nothing()
    {
        var told = new List<string>();
        Log.Written += line => told.Add(line.Text);
        var core = DInjector.CreateCompositionRoot("core")!;
        var own = DInjector.CreateCompositionRoot("game")!;
        own.SetDependency(core);
        core.Add("text");

        Assert.Null(DInjector.CreateCompositionRoot("core"));
        // Own already depends on core, so this would close a circle. The later attempt through
        // battle would close a longer one, from core to battle to own and back.
        core.SetDependency(own);
        var battle = DInjector.CreateCompositionRoot("battle")!;
        battle.SetDependency(own);
        core.SetDependency(battle);
        core.SetDependency(core);
        DInjector.SetRootDependency(own, "nowhere");

        Assert.Equal(
            [
                "Create CompositionRoot with tag \"core\" twice.",
                "Can't set as dependency own child. Tag \"core\", DependencyTag \"game\"",
                "Can't set as dependency own child. Tag \"core\", DependencyTag \"battle\"",
                "Can't set as dependency root as self. Tag \"core\"",
                "Can't set null or Disposed Root",
            ],
            told
        );
        // The refused calls left the link from own to core in place, so the text is still found
        // through it.
        Assert.Equal("text", own.Get<string>());
    }

    [Fact]
    public void What_a_template_names_goes_into_its_root_when_that_is_made()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        Directory.CreateDirectory(Path.Combine(folder, "config"));
        File.WriteAllText(Path.Combine(folder, "config/rules.json"), """{ "$kind": "InjectedRules" }""");
        File.WriteAllText(
            Path.Combine(folder, "app.xml"),
            """<Node is="MonoInjector MonoTag" injectTag="game" scriptables="rules"><Text name="behaviours"/></Node>"""
        );
        using (var stage = new Stage(content: folder))
        {
            Templates.Know(typeof(MonoInjector).Assembly);
            // The template is built before either root exists. Its label and rules must wait for
            // the tag "game", and creating "core" first shows that they do not go to the wrong
            // root.
            var app = Templates.Build("app");

            DInjector.CreateCompositionRoot("core");
            DInjector.CreateCompositionRoot("game");

            Assert.Equal((null, app.Children[0]), (DI.Get<Label>("core"), DI.Get<Label>("game")?.Node));
            Assert.NotNull(DI.Get<InjectedRules>("game"));
            // The template names both MonoInjector and MonoTag, but only the injector is left
            // among the components.
            Assert.IsType<MonoInjector>(Assert.Single(app.Components));
            Assert.Empty(stage.Errors);
        }
        // The folder is deleted only after the inner stage, which reads from it, has been
        // disposed.
        Directory.Delete(folder, true);
    }

    sealed class InjectedRules : BaseConfig;

    [Fact]
    public void A_lazy_service_is_asked_for_until_it_is_there()
    {
        var service = new LazyInject<string>();
        DInjector.CreateCompositionRoot("core");
        // A failed lookup is not remembered: OrNull gives null and Value throws an error naming
        // the type, yet the same object finds the service once it is added.
        Assert.Null(service.OrNull);
        Assert.Contains("String", Assert.Throws<InvalidOperationException>(() => service.Value).Message);
        DI.Add("late", "core");
        Assert.Equal("late", service.Value);
    }
}
