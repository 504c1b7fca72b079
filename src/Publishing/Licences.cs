// Writes the licences of the packages that some files come from, one text for each package. Publishing.targets calls it:
// dotnet run --file Licences.cs -- LIST-OF-FILES FOLDER

#:property PublishAot=false

using System.Runtime.CompilerServices;
using System.Xml.Linq;

var packages = File.ReadLines(args[0]).Select(FolderOf).OfType<string>().Select(SpecificationIn).OfType<string>();
if (Directory.Exists(args[1]))
    Directory.Delete(args[1], recursive: true);
Directory.CreateDirectory(args[1]);
foreach (var file in packages.Distinct())
{
    var package = XDocument.Load(file).Root!.Elements().First();
    var licence = Value(package, "license");
    string[] texts = [.. OwnTexts(Path.GetDirectoryName(file)!), .. StandardTexts(licence)];
    if (texts.Length == 0)
        throw new InvalidOperationException($"{file}: there is no text for the licence \"{licence}\" in {Standard()}.");
    var about = $"""
        {Value(package, "id")} {Value(package, "version")} by {Value(package, "authors")}
        {Value(package, "copyright")}
        Licence: {licence}
        """;
    File.WriteAllText(
        Path.Combine(args[1], $"{Value(package, "id")}.txt"),
        string.Join($"\n\n{new string('-', 80)}\n\n", [about, .. texts.Select(text => text.Trim())]) + "\n"
    );
}

static string? FolderOf(string file) => Path.GetDirectoryName(Path.GetFullPath(file));

// That of the package around a folder, if it lies in one.
static string? SpecificationIn(string? folder)
{
    for (; folder != null; folder = Path.GetDirectoryName(folder))
        if (Directory.EnumerateFiles(folder, "*.nuspec").FirstOrDefault() is { } found)
            return found;
    return null;
}

static string Value(XElement package, string name) =>
    package.Elements().FirstOrDefault(element => element.Name.LocalName == name)?.Value ?? "";

static IEnumerable<string> OwnTexts(string folder) =>
    from file in Directory.EnumerateFiles(folder).Order(StringComparer.Ordinal)
    let name = Path.GetFileName(file).ToUpperInvariant()
    where name.StartsWith("LICEN") || name.StartsWith("OFL") || name.Contains("NOTICE")
    select File.ReadAllText(file);

// Most packages only name their licences, as in "Apache-2.0 AND OFL-1.1".
static IEnumerable<string> StandardTexts(string licence) =>
    from name in licence.Split(' ')
    let file = Path.Combine(Standard(), $"{name}.txt")
    where File.Exists(file)
    select File.ReadAllText(file);

static string Standard([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "licences");
