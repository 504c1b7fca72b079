using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.Shell;

namespace Vendral.GameCore.Tests;

public sealed class LocalizationTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData("en", 1, "1 day")]
    [InlineData("en", 0, "0 days")]
    [InlineData("en", 21, "21 days")]
    [InlineData("ru", 1, "1 день")]
    [InlineData("ru", 3, "3 дня")]
    [InlineData("ru", 5, "5 дней")]
    [InlineData("ru", 11, "11 дней")]
    [InlineData("ru", 112, "112 дней")]
    [InlineData("ru", 101, "101 день")]
    [InlineData("ru", 24, "24 дня")]
    public void A_count_chooses_the_plural_form(string language, int count, string expected)
    {
        using var stage = new Stage();
        Assert.Equal(expected, VNGC.Localization.Get("PLURAL_DAYS", count, language: language));
    }

    [Fact]
    public void One_form_more_is_for_exactly_one()
    {
        Write("texts/ru/a.json", """{ "WIN": ["{0} бой", "{0} боя", "{0} боёв", "бой"] }""");
        using var stage = new Stage(content: folder);
        int[] counts = [1, 2, 5, 21];
        Assert.Equal(["бой", "2 боя", "5 боёв", "21 бой"], counts.Select(count => VNGC.Localization.Get("WIN", count)));
    }

    [Fact]
    public void A_text_that_lacks_comes_from_another_language_and_an_unknown_one_shows_its_key()
    {
        Write("texts/cs/a.json", """{ "BYE": "nazdar, {0}" }""");
        Write("texts/en/a.json", """{ "HELLO": "hello, {0} and {1}", "BYE": "bye, {0}" }""");
        Write("texts/ru/a.json", """{ "HELLO": "привет, {0} и {1}" }""");
        using var stage = new Stage(content: folder);
        var texts = VNGC.Localization;
        texts.CurrentLanguageCode = "ru";

        Assert.Equal("привет, {1} и Бум", texts.Get("HELLO", ["{1}", "Бум"]));
        Assert.Equal("Привет, {0} и {1}", texts.Get("HELLO", Modificator.ToUpperFirst));
        Assert.Equal("HELLO, A AND B", texts.Get("HELLO", ["a", "b"], Modificator.ToUpper, "en"));
        Assert.Equal("bye, {0}", texts.Get("BYE"));
        Assert.Equal("NOWHERE", texts.Get("NOWHERE"));
        Assert.Equal(["en", "cs", "ru"], texts.GetActiveLanguageCodeList());
    }

    [Fact]
    public void Labels_follow_the_language_until_code_gives_them_a_text()
    {
        Write("texts/en/a.json", """{ "OPEN": "Open", "SEEN": "{0} saw" }""");
        Write("texts/ru/a.json", """{ "OPEN": "Открыть", "SEEN": "Видели {0}" }""");
        Write(
            "ui/page.xml",
            """
            <Canvas>
              <Text name="follows" key="OPEN" modificator="ToUpper"/>
              <Text name="named" key="OPEN"/>
              <Text name="counts"/>
            </Canvas>
            """
        );
        using var stage = new Stage(content: folder);
        GameCoreContent.Register();
        var page = Templates.Build("ui/page");
        stage["named"].Get<Label>()!.Text = "Finch";
        stage["counts"].Get<Label>()!.Localize("SEEN", data: "5");
        Assert.Equal("OPEN, Finch, 5 saw", Shown());

        VNGC.Localization.CurrentLanguageCode = "ru";

        Assert.Equal("ОТКРЫТЬ, Finch, Видели 5", Shown());
        Assert.Empty(stage.Errors);

        string Shown() => string.Join(", ", page.Below<Label>().Select(l => l.Text));
    }

    [Fact]
    public void The_checker_finds_texts_that_lack_in_a_language_or_a_template()
    {
        Write("texts/en/a.json", "{\n  \"OPEN\": \"Open\",\n  \"DAYS\": [\"day\", \"days\"]\n}");
        Write("texts/ru/a.json", "{\n  \"DAYS\": [\"день\", \"дни\"]\n}");
        Write("ui/page.xml", "<Canvas>\n  <Text key=\"CLOSE\"/>\n</Canvas>");
        using var stage = new Stage(content: folder);
        GameCoreContent.Register();

        Assert.Equal(
            [
                "texts/en/a.json:2: \"OPEN\" lacks in \"ru\"",
                "texts/ru/a.json:2: \"DAYS\" needs 3 plural forms",
                "ui/page.xml:2: there is no text \"CLOSE\"",
            ],
            Check.Run().Select(f => f.ToString())
        );
    }

    [Fact]
    public void All_shipped_texts_are_there_in_every_language()
    {
        using var stage = new Stage();
        GameCoreContent.Register();
        Assert.Empty(Check.Run("texts"));
    }

    void Write(string name, string text)
    {
        var path = Path.Combine(folder, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
