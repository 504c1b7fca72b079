/*
 * Tests building nodes from XML templates and filling the fields of components with what the
 * template names. The constructor opens a Stage on a temporary content folder and makes the
 * components of this assembly known, so that is="Badge" and the like find the classes at the end.
 * Each test writes its templates, builds one and looks at the fields, the components or the errors
 * the stage collected. Faults do not throw: they are logged, and Check.Run reports them too.
 */
namespace Vendral.Engine.Tests;

public sealed class TemplateTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly Stage stage;

    public TemplateTests()
    {
        stage = new(content: folder);
        // Must come before the first Build, which otherwise meets Badge and the others as unknown
        // components.
        Templates.Know(typeof(TemplateTests).Assembly);
    }

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Fields_are_filled_by_name_up_to_the_next_part()
    {
        Write("ui/badge", "<Panel is=\"Badge\" size=\"10 10\"><Text name=\"count\" text=\"7\"/></Panel>");
        Write(
            "ui/screen",
            """
            <Panel is="TestScreen" anchor="fill" margin="5" speed="2.5">
              <Column name="column">
                <Button name="buttons" text="no"/>
                <Button name="buttons"/>
              </Column>
              <Text name="title" text="Hello"/>
              <Use template="ui/badge" name="badge" anchor="top right" x="-3"/>
              <marks delay="3" at="title"/>
              <marks delay="4"/>
              <Template name="row"><Text text="row"/></Template>
            </Panel>
            """.Replace(" text=\"no\"", "")
        );
        var parent = new Node("parent") { Size = new(100, 50) };

        var screen = Templates.Build<TestScreen>("ui/screen", parent);

        Assert.Empty(stage.Errors);
        // Two buttons share one name and both go into the array; attributes such as speed are
        // turned into the type of their field.
        Assert.Equal(("Hello", 2, 2.5f), (screen.title.Text, screen.buttons.Length, screen.speed));
        Assert.Equal("7", screen.badge.count.Text);
        // The Text named count lies inside the badge, which is a part of its own and takes it. The
        // screen's search ends there, and its own field stays empty without an error.
        Assert.Null(screen.count);
        // Each <marks> element adds one Mark to the list of that name; "at" is resolved to the
        // node called title, or stays null if not given.
        Assert.Equal([(3, screen.title.Node), (4, null)], screen.marks.Select(m => (m.delay, m.at)));
        // Fills the parent of 100 by 50 with a margin of 5 on each side: 90 by 40.
        Assert.Equal(new Vector2(90, 40), screen.Node.Size);
        Assert.Equal(new Vector2(-3, 0), screen.badge.Node.Place);
        Assert.False(screen.row.ActiveInTree);
        // A <Template> is built switched off and serves as a pattern for copies.
        Assert.Equal("row", screen.row.Copy(screen.Node).Get<Label>()!.Text);
        // Created has already read title, so the fields are filled before that hook runs.
        Assert.Equal("title from outside", screen.Seen);
    }

    [Fact]
    public void A_part_stands_in_for_the_widget_of_a_used_template()
    {
        Write("ui/button", "<Button size=\"10 10\" interactable=\"false\"><Text/></Button>");
        Write("ui/screen", "<Use template=\"ui/button\" is=\"LoudButton\"/>");

        var button = Templates.Build<LoudButton>("ui/screen");

        Assert.False(button.Interactable);
        // LoudButton takes the place of the plain Button instead of joining it, and keeps the
        // attributes the used template gave, such as interactable.
        Assert.Equal([typeof(Panel), typeof(LoudButton)], button.Node.Components.Select(c => c.GetType()));
    }

    [Fact]
    public void A_copy_refers_to_its_own_parts()
    {
        Write("ui/badge", "<Panel is=\"Badge\"><Text name=\"count\"/></Panel>");
        var first = Templates.Build<Badge>("ui/badge");
        first.count.Text = "changed";

        var copy = first.Node.Copy().Get<Badge>()!;

        // A reference into the old tree would make changes to the copy show up in the first badge.
        Assert.Same(copy.Node, copy.count.Node.Parent);
        // The copy has the text of the template, not the one set on the first badge since.
        Assert.Equal("", copy.count.Text);
    }

    /// <summary>
    /// The expected text is the beginning of the message. The last case stops after the line
    /// because the rest is the XML reader's own wording.
    /// </summary>
    [Theory]
    [InlineData(
        "<Panel>\n<Text colour=\"#12345\"/></Panel>",
        "ui/bad.xml:2: colour: \"#12345\" is no colour like #FFC53D"
    )]
    [InlineData("<Panel>\n\n<Text weight=\"3\"/></Panel>", "ui/bad.xml:3: weight: nothing here reads this attribute")]
    [InlineData("<Panel is=\"Badge\"/>", "ui/bad.xml:1: Badge needs a Label named \"count\"")]
    [InlineData("<Panel is=\"Gone\"/>", "ui/bad.xml:1: unknown component Gone")]
    [InlineData(
        "<Panel anchor=\"upper\"/>",
        "ui/bad.xml:1: \"upper\" is no anchor (left, right, top, bottom, center, fill)"
    )]
    [InlineData("<Panel>\n<Text></Panel>", "ui/bad.xml:2: ")]
    public void A_fault_is_told_with_its_line_and_costs_only_what_it_names(string xml, string expected)
    {
        Write("ui/bad", xml);

        var node = Templates.Build("ui/bad");

        Assert.StartsWith("Templates: " + expected, stage.Errors.First());
        // A node comes back even for a faulty template, so the caller can go on.
        Assert.True(node.ActiveInTree);
        // The check finds the same fault on its own, with file and line but without the log's tag
        // in front.
        Assert.Contains(Check.Run("templates"), f => f.ToString().StartsWith(expected, StringComparison.Ordinal));
    }

    void Write(string key, string xml)
    {
        var path = Path.Combine(folder, key + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, xml);
    }
}

public sealed class Badge : Component
{
    /// <summary>
    /// Not nullable and so required: a template without a Label of this name is a fault. A field of
    /// a nullable type, like count in TestScreen, may stay empty.
    /// </summary>
    public Label count = null!;
}

/// <summary>
/// Adds nothing to Button; its own type is what the test looks for.
/// </summary>
public sealed class LoudButton : Button;

public sealed class TestScreen : Component
{
    /// <summary>
    /// No component, just a plain object made for each entry of the marks list.
    /// </summary>
    public sealed class Mark
    {
        public int delay;
        public Node? at;
    }

    public Label title = null!;
    public Button[] buttons = null!;
    public Badge badge = null!;
    public Label? count;
    public List<Mark> marks = [];
    public Node row = null!;
    public float speed;
    public string Seen = "";

    /// <summary>A namesake, which must not keep the field from being filled.</summary>
    public string Title
    {
        get => title.Text;
        set => title.Text = value;
    }

    /// <summary>
    /// Would fail on null if the fields were filled after Created.
    /// </summary>
    protected override void Created() => Seen = title.Node.Name + " from outside";
}
