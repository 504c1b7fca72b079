/*
 * Checks how LoadBundleRequest fetches a zipped bundle, keeps it on disk and refuses bad content.
 * Each test puts an archive into BundleServer, calls Load with an Info, and reads from Asked
 * whether the network was used or the outcome was already known. Load makes a new request every
 * time, so whatever is remembered between two calls lives outside the request.
 */
using System.IO.Compression;
using System.Text;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Tests.Core;

public sealed class BundleDownloadTests : IDisposable
{
    const string Drawing = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path d="M0 0L9 9Z"/></svg>""";

    readonly Stage stage = new();
    readonly BundleServer server = new();

    public BundleDownloadTests() => Network.Handler = server;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_bundle_is_fetched_once_for_each_version_and_gives_its_pictures_and_texts()
    {
        server.Archive = Zip(("bow.svg", Drawing), ("config.json", "{}"));
        var info = Info();
        // The second round must be served without the network. It also shows that a picture and a
        // text taken from a bundle outlive its Unload, while the bundle itself then gives null.
        for (var i = 0; i < 2; i++)
        {
            var bundle = Load(info)!;
            Assert.Equal(["bow", "config"], bundle.GetAllAssetNames().Order());
            var (picture, text) = (bundle.LoadAsset<Sprite>("bow"), bundle.LoadAsset<string>("config"));
            bundle.Unload(unloadAllLoadedObjects: true);
            Assert.Equal((9, "{}", null), (picture?.Size.X, text, bundle.LoadAsset<string>("config")));
        }
        Assert.Equal(1, server.Asked);

        // A higher version is fetched anew, and the single file found afterwards shows that the
        // older one is not kept beside it.
        info.Version++;
        Assert.NotNull(Load(info));
        Assert.Equal(2, server.Asked);

        // the disk has lost a piece of it
        var kept = Assert.Single(Files.List("bundles"));
        Files.Write(kept, "PK");
        Assert.NotNull(Load(info));
        Assert.Equal(3, server.Asked);
    }

    /// <summary>
    /// One bad entry refuses the whole archive, although other.svg is fine: a path that leaves the
    /// folder, a foreign file type, broken JSON or SVG, or a drawing that refers to something
    /// outside or declares entities.
    /// </summary>
    [Theory]
    [InlineData("../bow.svg", Drawing)]
    [InlineData("run.sh", "echo")]
    [InlineData("config.json", "{")]
    [InlineData("bow.svg", "<svg")]
    [InlineData(
        "bow.svg",
        """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><image href="/a.png"/></svg>"""
    )]
    [InlineData("bow.svg", """<!DOCTYPE svg [<!ENTITY a "b">]><svg viewBox="0 0 9 9"><title>&a;</title></svg>""")]
    [InlineData(
        "bow.svg",
        """<svg viewBox="0 0 9 9"><rect width="9" height="9" fill="url(https://a.example/b#c)"/></svg>"""
    )]
    public void What_does_not_belong_into_a_bundle_is_refused_and_not_fetched_again(string name, string content)
    {
        server.Archive = Zip(("other.svg", Drawing), (name, content));
        Assert.Null(Load(Info()));
        // Info gives a new object here, so the refusal is remembered apart from the BundleInfo.
        Assert.Null(Load(Info()));
        Assert.Equal(1, server.Asked);
    }

    /// <summary>Or of a hotel's network, which shows its own page instead.</summary>
    [Fact]
    public void One_wrong_answer_of_a_server_does_not_keep_a_bundle_away()
    {
        var whole = Zip(("bow.svg", Drawing), ("config.json", "{}"));
        // None of these opens as an archive; half a zip lacks the directory that stands at its
        // end. Unlike a readable archive with bad content, such an answer must not be remembered
        // as a refusal.
        foreach (var answer in new[] { "<html>Room number?</html>"u8.ToArray(), whole[..(whole.Length / 2)], [] })
        {
            server.Archive = answer;
            Assert.Null(Load(Info()));
        }
        server.Archive = whole;
        Assert.NotNull(Load(Info()));
    }

    [Fact]
    public void An_archive_must_be_the_announced_one_and_come_on_a_safe_way()
    {
        server.Archive = Zip(("bow.svg", Drawing));
        // A wrong digest gives null but does not block the next call, which fetches again with the
        // right one. The plain http address after that is turned down before any request, so Asked
        // stays at 2.
        Assert.Null(Load(Info(hash: Security.DigestOf([1]))));
        Assert.NotNull(Load(Info(hash: Security.DigestOf(server.Archive))));
        Assert.Null(Load(Info(address: "http://cdn.example/gala.zip")));
        Assert.Equal(2, server.Asked);

        // a server that is silent today is asked again
        server.Archive = null;
        Assert.Null(Load(Info(address: "https://cdn.example/gala.zip")));
        server.Archive = Zip(("bow.svg", Drawing));
        Assert.NotNull(Load(Info(address: "https://cdn.example/gala.zip")));
    }

    static BundleInfo Info(string address = "http://backend.local/gala.zip", string hash = "") =>
        new()
        {
            Id = 2,
            Version = 1,
            RemotePathAndroid = address,
            Hash = hash,
        };

    IBundleProxy? Load(BundleInfo info)
    {
        var request = new LoadBundleRequest(info);
        var load = request.Load();
        // Moves the stage on until the load has ended; a refused or failed bundle then shows as a
        // null ProxyBundle.
        stage.Until(() => load.IsCompleted);
        return request.ProxyBundle;
    }

    static byte[] Zip(params (string Name, string Content)[] files)
    {
        var archive = new MemoryStream();
        // The archive writes its directory when disposed, so this block has to end before ToArray.
        // Each entry's stream is likewise closed before the next entry is created, as Create mode
        // allows only one open at a time.
        using (var zip = new ZipArchive(archive, ZipArchiveMode.Create))
            foreach (var (name, content) in files)
            {
                using var stream = zip.CreateEntry(name).Open();
                stream.Write(Encoding.UTF8.GetBytes(content));
            }
        return archive.ToArray();
    }

    sealed class BundleServer : HttpMessageHandler
    {
        public byte[]? Archive { get; set; }
        public int Asked { get; private set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken token)
        {
            // Counts failed answers too, so a test can tell a failed fetch from one that was never
            // tried.
            Asked++;
            return Task.FromResult(
                Archive == null
                    ? new HttpResponseMessage(System.Net.HttpStatusCode.BadGateway)
                    : new() { Content = new ByteArrayContent(Archive) }
            );
        }
    }
}
