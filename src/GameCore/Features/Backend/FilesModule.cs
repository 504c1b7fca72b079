using System.Text;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.Backend;

/// <summary>
/// Keeps the version of the parameter and balance files that the backend names. The active version changes only when all
/// of another one is checked and written.
/// </summary>
public sealed class FilesModule : Module
{
    const string FilesStateName = "files_state";
    const string Resources = "Resources/";

    // against slips and casual editing; it hides nothing
    static readonly Envelope envelope = new("", "the prompter keeps the script.");

    readonly State client;
    readonly NetworkBehaviour network;
    readonly ClientLog log;
    readonly Func<IReadOnlyDictionary<string, string>, Task>? checkFiles;

    /// <summary>The last archive that failed its check would fail it again, so it is not fetched anew.</summary>
    (string Digest, string Why) refused = ("", "");

    internal FilesModule(
        State client,
        NetworkBehaviour network,
        ClientLog log,
        Func<string, JsonObject?> saved,
        Func<IReadOnlyDictionary<string, string>, Task>? checkFiles
    )
    {
        (this.client, this.network, this.log, this.checkFiles) = (client, network, log, checkFiles);
        Activate();
        var state = saved(FilesStateName);
        log.LogMessage($"Files State created {(state == null ? "clean" : "with state")}");
        // a new release brings newer files than those that were sent for the old one
        if (state.Text("app_version") != Device.Version)
            Remove(FilesVersion.Directory);
        else
        {
            ActiveVersion = FilesVersion.FromJson(state.Get("version"));
            if (state.Get("next_version") is { } next)
                CheckForVersionSwap(FilesVersion.FromJson(next));
            refused = (state.Get("refused").Text("digest"), state.Get("refused").Text("why"));
        }
        ActiveVersion = FilesVersion.Parse(WayBack.Current.Choose(FilesStateName, $"{ActiveVersion}"));
    }

    public override string Abbreviation => "f";

    /// <summary>(0, 0) until something was downloaded.</summary>
    public FilesVersion ActiveVersion { get; private set; }
    public bool IsUpdating { get; private set; }

    /// <summary>Null where the built-in copy counts.</summary>
    public string? GetFilePath(string name) =>
        !client.UseLocalFiles && Unzipper.StaysInside(name) && Files.Exists(PathOf(ActiveVersion, name))
            ? PathOf(ActiveVersion, name)
            : null;

    /// <summary>Null also for a file that was changed since its download.</summary>
    public string? GetFile(string name) =>
        GetFilePath(name) != null && Read(ActiveVersion, name) is { } content ? TextOf(content) : null;

    /// <summary>The text in an envelope; null when it was changed.</summary>
    public static string? DecodeFile(string text) => envelope.Decode(text) is { } content ? TextOf(content) : null;

    /// <summary>Null also where there is no such file.</summary>
    public static string? DecodeFileByPath(string path) =>
        ReadStored(path) is { } stored ? DecodeFile(Encoding.ASCII.GetString(stored)) : null;

    public override void AddParametersToServerGlobalRequestParameters(JsonObject data)
    {
        data["ver"] = $"{ActiveVersion.Number}";
        data["player_group"] = $"{ActiveVersion.Group}";
    }

    public override StateEntry ToSave() =>
        Entry(
            FilesStateName,
            new JsonObject
            {
                ["app_version"] = Device.Version,
                ["version"] = ActiveVersion.ToJson(),
                ["refused"] = new JsonObject { ["digest"] = refused.Digest, ["why"] = refused.Why },
            }
        );

    /// <summary>Gets what the answer of a version check offers, unless it is here and whole.</summary>
    internal async Task<AsyncResult> ForceVersionCheckForServerData(JsonNode response)
    {
        if (response.Get("q").Get("files") is not JsonObject offer)
            return default;
        var version = new FilesVersion(offer.Int("version"), offer.Int("player_group"));
        // that is how the shipped files go, to which the way back leads
        if (version == default)
            return default;
        if (!version.IsNewerThenVersion(ActiveVersion) && ValidateResources(offer.Get("resources_list"), version))
            return default;
        if (!WayBack.Current.MayBegin(FilesStateName, $"{version}"))
            return FailCode.Common.With($"With version {version} the game did not start lately.");
        if (IsSigned(refused.Digest, offer.Text("hash")))
            return FailCode.Unzipping.With(refused.Why);
        if (IsUpdating)
            return FailCode.ProcessingArchive.With("Already processing archive.");
        IsUpdating = true;
        try
        {
            log.LogMessage("Start downloading next archive...");
            var download = await network.DownloadArchive(offer.Text("zip"));
            if (download.Success)
                return await ProcessReceivedArchive(download.Result, offer.Text("hash"), version);
            client.NoInternetConnection = true;
            return new(download.ErrorCode, download.ErrorMessage);
        }
        finally
        {
            IsUpdating = false;
        }
    }

    void CheckForVersionSwap(FilesVersion next)
    {
        if (next != ActiveVersion)
            Remove(ActiveVersion.BaseDirectory);
        ActiveVersion = next;
    }

    /// <summary>The signatures are those of the files as they were in the archive.</summary>
    bool ValidateResources(JsonNode? list, FilesVersion version) =>
        Files.List(version.ResourceDirectory).Count > 0
        && (list as JsonArray ?? []).All(file => IsWhole(version, file.Text("filename"), file.Text("hash")));

    bool IsWhole(FilesVersion version, string name, string hash)
    {
        if (!Unzipper.StaysInside(name) || Read(version, name) is not { } content)
            return false;
        log.LogMessage($"file: {name} | hash: {LengthOf(hash)}");
        var digest = Security.DigestOf(content);
        var isSigned = IsSigned(digest, hash);
        log.LogMessage($"trza: {LengthOf(hash)} | file: {digest} | is {(isSigned ? "valid" : "invalid")}");
        return isSigned;
    }

    async Task<AsyncResult> ProcessReceivedArchive(string path, string hash, FilesVersion version)
    {
        log.LogMessage("Files module start processing received archive...");
        var archive = Files.Read(path) ?? [];
        Remove(path);
        log.LogMessage($"Downloaded file size: {archive.Length / 1024}Kb");
        var digest = Security.DigestOf(archive);
        if (!IsSigned(digest, hash))
        {
            log.LogMessage($"Different hashes:: server: {LengthOf(hash)} | file: {digest}");
            return FailCode.ProcessingArchive.With(
                "There is difference in hashes. Archive may be corrupted or changed."
            );
        }
        Dictionary<string, byte[]> files;
        try
        {
            (files, var texts) = await Background.Run(() => Unpack(archive));
            if (checkFiles != null)
                await checkFiles(texts);
        }
        catch (Exception e)
        {
            log.LogMessage($"Error unzipping archive: {e.Message}");
            refused = (digest, e.Message);
            return FailCode.Unzipping.With(e.Message);
        }
        log.LogMessage($"Archive unzipped: {path}");
        var keeping = client.Configuration.EncryptionFiles ? "Encrypt" : "Write";
        try
        {
            Install(files, version);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            log.LogMessage($"{keeping} files failed: {e.Message}");
            if (version != ActiveVersion)
                Remove(version.BaseDirectory);
            return FailCode.Common.With(e.Message);
        }
        log.LogMessage($"{keeping} files finished");
        log.LogMessage($"Files version update from {ActiveVersion.Number} to {version.Number}");
        ActiveVersion = version;
        WayBack.Current.Begin(FilesStateName, $"{version}");
        return default;
    }

    /// <summary>All files, and the texts among them; throws where one cannot be read.</summary>
    static (Dictionary<string, byte[]> Files, Dictionary<string, string> Texts) Unpack(byte[] archive)
    {
        var files = Unzipper
            .UnzipArchive(archive)
            .Where(file => file.Key.StartsWith(Resources, StringComparison.Ordinal))
            .ToDictionary(file => file.Key[Resources.Length..], file => file.Value);
        if (files.Count == 0)
            throw new InvalidDataException("The archive holds no resources.");
        var texts = files
            .Where(file => Path.GetExtension(file.Key) is ".json" or "")
            .ToDictionary(file => file.Key, file => TextOf(file.Value));
        // whoever reads parameters would take anything but an object for an empty one
        foreach (var (name, text) in texts)
            if (name.EndsWith(".json", StringComparison.Ordinal))
                Json.Parse(text);
        return (files, texts);
    }

    /// <summary>The active version, when it is mended, has each of its files whole at every moment.</summary>
    void Install(Dictionary<string, byte[]> files, FilesVersion version)
    {
        var leftOver = Files
            .List(version.BaseDirectory)
            .Except(files.Keys.Select(name => PathOf(version, name)))
            .ToList();
        foreach (var (name, content) in files)
            Files.Write(
                PathOf(version, name),
                IsEnveloped(name) ? Encoding.ASCII.GetBytes(envelope.Encode(content)) : content
            );
        leftOver.ForEach(Files.Delete);
    }

    byte[]? Read(FilesVersion version, string name)
    {
        var stored = ReadStored(PathOf(version, name));
        return stored != null && IsEnveloped(name) ? envelope.Decode(Encoding.ASCII.GetString(stored)) : stored;
    }

    static byte[]? ReadStored(string path)
    {
        try
        {
            return Files.Read(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(FilesModule), e.Message);
            return null;
        }
    }

    bool IsEnveloped(string name) =>
        client.Configuration.EncryptionFiles && client.Configuration.EncryptionFilesExtensions.Any(name.Contains);

    /// <summary>For the log: with a signature anybody could send files.</summary>
    static string LengthOf(string hash) => $"{hash.Length} characters";

    static bool IsSigned(string digest, string hash) =>
        Security.EqualHashes(hash, Security.GetMD5Hash(hash.Split('-')[0], NetworkBehaviour.Server.Secret, digest));

    static string PathOf(FilesVersion version, string name) => $"{version.ResourceDirectory}/{name}";

    static string TextOf(byte[] content) => Encoding.UTF8.GetString(content).TrimStart('\uFEFF');

    /// <summary>What cannot be removed only takes room.</summary>
    static void Remove(string path)
    {
        try
        {
            Files.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.Warning(nameof(FilesModule), e.Message);
        }
    }
}
