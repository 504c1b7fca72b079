/*
 * Writes JSON files into a folder "toys", reads them as one DataSet and checks the objects that
 * come out, or the faults that are told. Read does the writing and makes the set, which a test
 * then asks through Get, All or Faults. The kinds at the end are what the files are read into, and
 * between them they show the ways in which a class can be filled. The Context has the temporary
 * folder as its content, so it must exist before a set is read.
 */
namespace Vendral.Engine.Tests;

public sealed class DataSetTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("dataset").FullName;
    readonly Context game;

    public DataSetTests() => game = new(new() { Content = folder });

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// A name may hold a folder, as "dolls/ann.json" does, so the path is made first. The files
    /// stay until the test ends.
    /// </summary>
    DataSet Read(params (string Name, string Text)[] files)
    {
        foreach (var (name, text) in files)
        {
            var path = Path.Combine(folder, "toys", name);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
        return new("toys");
    }

    [Fact]
    public void Authors_are_told_what_they_can_write()
    {
        // The class is ArmPart. Its kind is called Arm, because Part declares "Part" as the suffix
        // that is left out.
        var arm = Assert.Single(new KindGuide().Find("Arm"));

        Assert.Equal(("Arm", "Part"), (arm.Name, arm.Family));
        Assert.Contains(new("length", "number", false, ""), arm.Members);
        var parts = new KindGuide().Schema()["definitions"]!["Part"]!["anyOf"]![0]!["properties"]!["$kind"]!["enum"]!;
        Assert.Contains("Arm", parts.AsArray().Select(name => $"{name}"));
    }

    [Fact]
    public void Objects_refer_to_each_other_and_know_it_when_all_are_filled()
    {
        // The bear's file is "bear" but its id is "b1", and it is found by both. A Row lies in
        // b1.json as well: the type of the member that refers to "b1" decides which of them is
        // meant. Bear and ann name each other, so neither can be finished before the other is
        // begun.
        var set = Read(
            (
                "bear.json",
                """{ "$kind": "Toy", "id": "b1", "friend": "dolls/ann", "parts": [{ "$kind": "Arm", "length": 2.5 }, null, { "$kind": "Hat" }] }"""
            ),
            (
                "dolls/ann.json",
                """{ "$kind": "Toy", "friend": "b1", "colours": { "Warning": "#FF0000" }, "place": [3, 4], "at": "1 2" } // she sits"""
            ),
            ("b1.json", """{ "$kind": "Row" }"""),
            ("shelf.json", """{ "$kind": "Shelf", "toys": "dolls/*", "first": "bear", "upper": ["b1"] }""")
        );

        var bear = set.Get<Toy>("bear")!;
        var ann = set.Get<Toy>("ann")!;
        Assert.Same(bear, ann.Friend);
        Assert.Same(ann, bear.Friend);
        // Loaded writes the greeting from the friend's id. Both are right although the two refer
        // to each other, so it must run after all objects are filled.
        Assert.Equal(("b1 likes ann", "ann likes b1"), (bear.Greeting, ann.Greeting));
        Assert.Equal(2.5f, Assert.IsType<ArmPart>(bear.Parts[0]).Length);
        // A part without an id gets one from its owner, the member and its kind. The null keeps
        // its place in the list.
        Assert.Equal(["b1.parts.Arm", null, "b1.parts.Hat"], bear.Parts.Select(p => p?.Id));
        // A Vector2 can be written as a list, "place": [3, 4], or as text, "at": "1 2".
        Assert.Equal(
            (Colour.Parse("#FF0000"), new(3, 4), new(1, 2)),
            (ann.Colours[LogLevel.Warning], ann.Place, ann.At)
        );
        // No name is needed where there is a single Shelf.
        Assert.Same(bear, set.Get<Shelf>()!.First);
        Assert.Equal([ann], set.Get<Shelf>()!.Toys);
        // The list ["b1"] stands for a whole Row, whose List setting says that it goes into
        // "toys".
        Assert.Equal([bear], set.Get<Shelf>()!.Upper.Toys);
        // There is a "bear", but it is a Toy, so asking for it as a Shelf gives null.
        Assert.Null(set.Get<Shelf>("bear"));
    }

    [Fact]
    public void Of_two_files_where_one_can_count_the_second_is_told_of()
    {
        var set = Read(("a.json", """{ "$kind": "Shelf" }"""), ("b.json", """{ "$kind": "Shelf" }"""));
        Assert.Equal(
            "toys/b.json:1: toys/a.json holds the Shelf already",
            Assert.Throws<ContentException>(set.Get<Shelf>).Message
        );
    }

    [Fact]
    public void An_heir_says_only_what_sets_it_apart()
    {
        // Ann takes over from _doll, zoe and eve from ann, so a value may come down two steps. The
        // id "x" is not handed on, and the title's places are filled with the name of the heir.
        var set = Read(
            (
                "_doll.json",
                """
                {
                  "$kind": "Toy", "id": "x", "size": 3, "place": [1, 1], "title": "{NAME} the {name}",
                  "parts": [{ "$kind": "Arm", "length": 1, "wide": 7 }, null, { "$kind": "Arm" }]
                }
                """
            ),
            ("ann.json", """{ "inherits": "_doll", "size": 5 }"""),
            ("zoe.json", """{ "inherits": "ann", "parts": [{ "length": 4 }] }"""),
            (
                "eve.json",
                """
                {
                  "inherits": "ann", "place": [2],
                  "parts": [{ "$kind": "Arm", "length": 9 }, null, { "$kind": "Hat" }, { "id": "left", "$kind": "Arm" }]
                }
                """
            )
        );

        // Zoe's part names no kind and goes into the first Arm: the length 4 is her own, the width
        // 7 comes from _doll. The second Arm without an id is numbered Arm2.
        Assert.Equal(
            ["zoe.parts.Arm 4 7", null, "zoe.parts.Arm2 0 0"],
            set.Get<Toy>("zoe")!.Parts.Select(p => p?.ToString())
        );
        Assert.Equal("ANN the ann", set.Get<Toy>("ann")!.Title);
        var eve = set.Get<Toy>("eve")!;
        // A single number fills both halves of a Vector2, so [2] replaces [1, 1] by (2, 2).
        Assert.Equal(("eve", "EVE the eve", 5, new(2, 2)), (eve.Id, eve.Title, eve.Size, eve.Place));
        // Eve's first Arm merges into the inherited one and keeps its width. Her Hat meets an Arm
        // in third place, so that Arm stays and the Hat is added after it, as is the part with an
        // id of its own.
        Assert.Equal(
            ["eve.parts.Arm 9 7", null, "eve.parts.Arm2 0 0", "eve.parts.Hat", "left 0 0"],
            eve.Parts.Select(p => p?.ToString())
        );
        // The file whose name starts with an underscore is there to inherit from and is not among
        // the toys.
        Assert.Equal(["ann", "eve", "zoe"], set.All<Toy>().Select(t => t.Id));
    }

    /// <summary>
    /// The whole answer is compared, so a row also says that no second fault follows from the
    /// first. Line breaks in the text put the fault on a known line, and an empty answer means that
    /// the file is good. "Hat" could be a HatBox or a HatPart: a list of Part settles that, a
    /// member of type object does not, and the full class name does.
    /// </summary>
    [Theory]
    [InlineData(
        "{\n\"size\": 1 \"x\": 2 }",
        "toys/a.json:2: '\"' is invalid after a value. Expected either ',', '}', or ']'."
    )]
    [InlineData("{\n\n\"size\": 1,\n\"size\": 2 }", "toys/a.json:4: \"size\" stands twice")]
    [InlineData("{ \"size\": 1 }", "toys/a.json:1: \"$kind\" is missing")]
    [InlineData("{ \"$kind\": \"Process\" }", "toys/a.json:1: there is no kind \"Process\"")]
    [InlineData("{ \"$kind\": \"Toy\",\n\"sise\": 1 }", "toys/a.json:2: Toy has no \"sise\"")]
    [InlineData("{ \"$kind\": \"Toy\",\n\"size\": \"big\" }", "toys/a.json:2: \"big\" is no whole number")]
    [InlineData("{ \"$kind\": \"Toy\",\n\"size\": {} }", "toys/a.json:2: one Int32 belongs here, not an object")]
    [InlineData("{ \"$kind\": \"Toy\",\n\"friend\": \"bob\" }", "toys/a.json:2: there is no Toy \"bob\"")]
    [InlineData("{ \"$kind\": \"Toy\",\n\"friend\": [\"a\"] }", "toys/a.json:2: one Toy belongs here, not a list")]
    [InlineData("{ \"$kind\": \"Toy\",\n\"parts\": 5 }", "toys/a.json:2: a list of Part belongs here")]
    [InlineData(
        "{ \"$kind\": \"Toy\", \"parts\": [\n{ \"$kind\": \"Leg\" }] }",
        "toys/a.json:2: \"Leg\" is no Part (Arm, Hat)"
    )]
    [InlineData("{ \"$kind\": \"Toy\", \"parts\": [\n{ }] }", "toys/a.json:2: \"$kind\" must name a Part (Arm, Hat)")]
    [InlineData("{ \"$kind\": \"Shelf\" }", "toys/a.json:1: Shelf needs \"first\"")]
    [InlineData("{ \"$kind\": \"Shelf\", \"first\": \"a\" }", "toys/a.json:1: there is no Toy \"a\", only a Shelf")]
    [InlineData("{ \"inherits\": \"a\" }", "toys/a.json:1: \"a\" inherits from itself")]
    [InlineData("{ \"inherits\": \"b\" }", "toys/a.json:1: there is no \"b\" to inherit from")]
    [InlineData(
        "{\n\"$kind\": \"Hat\" }",
        "toys/a.json:2: \"Hat\" fits several classes, name one of them: HatBox, HatPart"
    )]
    [InlineData(
        "{ \"$kind\": \"Toy\", \"gift\":\n{ \"$kind\": \"Hat\" } }",
        "toys/a.json:2: \"Hat\" fits several classes, name one of them: HatBox, HatPart"
    )]
    [InlineData("{ \"$kind\": \"Toy\", \"gift\": { \"$kind\": \"HatBox\" } }", "")]
    [InlineData("{ \"$kind\": \"HatPart\" }", "")]
    [InlineData(
        "{ \"$kind\": \"Row\", \"toys\": [{ \"id\": \"x\" },\n{ \"id\": \"x\" }] }",
        "toys/a.json:2: the id \"x\" stands twice in this list"
    )]
    public void A_fault_names_its_file_its_line_and_what_was_expected(string text, string fault)
    {
        Log.On = false;

        Assert.Equal(fault, string.Join('\n', Read(("a.json", text)).Faults()));
    }

    /// <summary>
    /// The members take different forms: private readonly fields, properties without a setter or
    /// with a private one, and public fields. The tests read values back from each form, so
    /// changing one here loses a case.
    /// </summary>
    [Kind]
    sealed class Toy : ILoaded
    {
        /// <summary>
        /// Filled from the file's "id" or, without one, from the file's name, as with ann.
        /// </summary>
        readonly string id = "";
        readonly Toy? friend = null;

        public string Id => id;
        public Toy? Friend => friend;
        public string? Title { get; }
        public int Size { get; } = 1;
        public Vector2 Place { get; private set; }
        public Vector2? At = null;
        public IReadOnlyList<Part?> Parts { get; } = [];
        public Dictionary<LogLevel, Colour> Colours = [];
        public string? Greeting;
        /// <summary>
        /// Any kind fits here, which is why a bare "Hat" cannot be told apart.
        /// </summary>
        public object? Gift { get; }

        public void Loaded() => Greeting = $"{id} likes {friend?.Id}";
    }

    [Kind]
    sealed class Shelf
    {
        public readonly Toy[] Toys = [];
        /// <summary>
        /// Neither nullable nor given a value, so a file without "first" is a fault. Toys has an
        /// empty list to begin with and Upper is marked optional, so both may be left out.
        /// </summary>
        public Toy First { get; } = null!;

        [Optional]
        public Row Upper { get; } = null!;
    }

    [Kind(List = "toys")]
    sealed class Row
    {
        public readonly Toy[] Toys = [];
    }

    /// <summary>
    /// The suffix holds for the derived classes too. As the class is abstract, an entry in a list
    /// of parts must name its kind, unless it changes an inherited one.
    /// </summary>
    [Kind(Suffix = "Part")]
    abstract class Part
    {
        readonly string id = "";

        public string Id => id;

        public override string ToString() => id;
    }

    sealed class ArmPart : Part
    {
        /// <summary>
        /// Private, yet "wide" is read into it. ToString shows it, which is how the tests see what
        /// was inherited.
        /// </summary>
        readonly int wide = 0;

        public float Length { get; }

        public override string ToString() => $"{Id} {Length} {wide}";
    }

    sealed class HatPart : Part;

    /// <summary>
    /// Not a Part, but without its suffix it is a "Hat" as well, which makes that name ambiguous.
    /// </summary>
    [Kind(Suffix = "Box")]
    sealed class HatBox;
}
