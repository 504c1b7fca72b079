/*
 * Keeps a cloud save in two files: the encoded document, and a JSON account with the id, the key
 * and the time of the last save. Initialize has to succeed first, because it reads or creates the
 * account that stays in memory; until then the key is empty and Connected is false.
 * CloudSaveService encodes and decodes with that key, and takes the time from here to compare it
 * with the local save.
 */
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Social;

namespace Vendral.GameCore.Persistence;

/// <summary>
/// Stands in for a cloud: the folder "cloud" among the player's files, open to who is signed in. It holds all that an
/// account would, so a copy of it serves on any other computer.
/// </summary>
public sealed class FolderCloud(SocialFeature social) : CloudSaveProvider
{
    public const string SaveFile = "cloud/save";

    const string AccountFile = "cloud/account.json";

    JsonObject account = [];

    public override bool Active => Connected;
    /// <summary>
    /// Asked anew at each call, so signing out disconnects at once, though the account stays in
    /// memory.
    /// </summary>
    public override bool Connected => social.IsAuthenticated && Key.Length > 0;
    public override string? PlayerId => Connected ? account.Text("id") : null;
    public override string Key => account.Text("key");
    public override bool RequiresPlayerIdCheck => true;
    public override bool RequiresTimerCheck => true;
    public override bool CanResolve => true;

    public override Task<AsyncResult> Initialize() =>
        social.IsAuthenticated ? Try(OpenAccount) : Task.FromResult(AsyncResult.Failure(-1, "Nobody is signed in."));

    public override Task<AsyncResult> Save(EncodedSave save, SaveMetaInfo metaInfo) =>
        Try(() =>
        {
            // Written before the time: if this throws, the account still tells the time of the
            // earlier save.
            Files.Write(SaveFile, save.Data);
            account["save_time"] = metaInfo.SaveTime;
            Files.Write(AccountFile, account.ToJsonString());
        });

    public override Task<AsyncResult<EncodedSave>> Load(SaveLoadOptions options) =>
        Task.FromResult<AsyncResult<EncodedSave>>(
            Files.Read(SaveFile) is { } bytes ? new(new EncodedSave(bytes)) : new(-1, "The cloud holds no save.")
        );

    public override Task<AsyncResult> DeleteSave() =>
        !Connected
            ? Task.FromResult(AsyncResult.Failure(-1, "Nobody is signed in."))
            : Try(() =>
            {
                Files.Delete(SaveFile);
                account.Remove("save_time");
                Files.Write(AccountFile, account.ToJsonString());
            });

    /// <summary>
    /// Without a save file the answer is -1, whatever the account says. CloudSaveService.Load takes
    /// only a time above 0 as a sign of an unseen document that blocks saving.
    /// </summary>
    public override Task<long> GetLastSaveTime() =>
        Task.FromResult(Files.Exists(SaveFile) ? account.Long("save_time", -1) : -1);

    void OpenAccount()
    {
        if (Files.ReadJson(AccountFile) is var found && found.Text("key").Length > 0)
        {
            account = found;
            return;
        }
        // a folder that was emptied is still the same player's
        var id = CloudSaveService.SavedPlayerId is { Length: > 0 } known ? known : RandomText();
        var opened = new JsonObject { ["id"] = id, ["key"] = RandomText() };
        // Written before it is taken over, so a failed write leaves the account empty and the
        // cloud unconnected.
        Files.Write(AccountFile, opened.ToJsonString());
        account = opened;
    }

    /// <summary>
    /// 32 hex digits hold 16 random bytes.
    /// </summary>
    static string RandomText() => RandomNumberGenerator.GetHexString(32, lowercase: true);

    /// <summary>
    /// Runs the work before it returns; exceptions other than these two kinds reach the caller.
    /// </summary>
    static Task<AsyncResult> Try(Action work)
    {
        try
        {
            work();
            return Task.FromResult(default(AsyncResult));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return Task.FromResult(AsyncResult.Failure(-1, e.Message));
        }
    }
}
