namespace Vendral.Desktop.Tests;

public sealed class CommandLineTests
{
    [Theory]
    [InlineData("dance", "dance")]
    [InlineData("--fail", "--fail")]
    [InlineData("play --fail 3", "Launch")]
    [InlineData("--verbose --loud", "--loud")]
    [InlineData("check --profile nothing", "everything")]
    [InlineData("battle --runs -1", "-1")]
    [InlineData("battle --seed many", "many")]
    [InlineData("battle --act 99 --runs 4", "act 99")]
    [InlineData("battle --deck guard,nobody", "nobody")]
    [InlineData("shots", "shots")]
    [InlineData("shots out hub 0x0", "0x0")]
    [InlineData("shots out hub de", "de")]
    [InlineData("shots out nowhere", "tutorial")]
    [InlineData("shots --quick", "--quick")]
    [InlineData("kinds nobody", "nobody")]
    [InlineData("sheet nobody", "nobody")]
    [InlineData("sheet guard idle_1@soon", "soon")]
    [InlineData("sheet guard dance", "dance")]
    [InlineData("sheet guard idle_1 0", "0")]
    public void What_is_wrong_is_told_in_one_line(string line, string named)
    {
        var (help, errors) = (new StringWriter(), new StringWriter());

        var code = Program.Run(line.Split(' '), help, errors);

        Assert.Equal((2, ""), (code, $"{help}"));
        Assert.Contains(named, Assert.Single($"{errors}".TrimEnd().Split('\n')));
    }

    [Fact]
    public void Pictures_have_no_place_where_a_file_is()
    {
        using var folder = new TempFolder();
        var file = Path.Combine(folder, "note");
        File.WriteAllText(file, "mine");
        var errors = new StringWriter();

        Assert.Equal(1, Program.Run(["shots", file, "hub"], TextWriter.Null, errors));
        Assert.Contains(file, $"{errors}");
    }

    [Theory]
    [InlineData("--help", "sheet")]
    [InlineData("help battle", "--deck")]
    [InlineData("shots -h", "tutorial")]
    public void Each_word_explains_itself(string line, string named)
    {
        var help = new StringWriter();

        Assert.Equal(0, Program.Run(line.Split(' '), help, TextWriter.Null));
        Assert.Contains(named, $"{help}");
    }
}
