using System.Text.Json.Nodes;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Sessions;
using Vendral.GameCore.Persistence;

namespace Vendral.GameCore.Features.SaveExchange;

/// <summary>The commands of the server that keeps exported saves.</summary>
sealed class ExchangeConnection(ServerSettings server, SaveExchangeParams parameters, SessionsFeature sessions)
{
    public Task<AsyncResult<AwaitingExportData>> CheckExport(string playerId) =>
        new ServerCommand(
            server.Address,
            "state/check",
            new() { ["player_id"] = playerId, ["app"] = parameters.ApplicationName }
        ).Send(answer => answer is JsonObject ? new AwaitingExportData(answer.Bool("need_save")) : null);

    public async Task<AsyncResult> Upload(string name, byte[] archive)
    {
        var command = Command("state/save", name, signed: parameters.PackageName + name, changes: true);
        command.Files["state_file"] = new(archive, name, "archive/zip");
        var sent = await command.Send(answer => answer as JsonObject);
        return sent.Success && (ExportSaveStatus)sent.Result.Long("status") == ExportSaveStatus.Error
            ? AsyncResult.Failure(-1, "The server did not keep the save.")
            : sent.Outcome;
    }

    public async Task<AsyncResult<byte[]>> Download(string name)
    {
        var command = Command("state/get-by-name", name, signed: name + parameters.PackageName);
        Logger.Log(nameof(ExchangeConnection), $"Start downloading file from: {command.Server}/{command.Path}");
        var archive = await command.Download(TravelCodec.MostBytes);
        if (archive.Success)
            Logger.Log(nameof(ExchangeConnection), $"Downloaded file size: {archive.Result.Length / 1024}Kb");
        return archive;
    }

    ServerCommand Command(string path, string name, string signed, bool changes = false)
    {
        JsonObject fields = new()
        {
            ["state_meta[name]"] = name,
            ["state_meta[package_name]"] = parameters.PackageName,
            ["os"] = "and",
            ["rev"] = Device.Version,
            ["session_id"] = sessions.SessionId,
        };
        var command = new ServerCommand(server.Address, path, fields)
        {
            Headers = { ["x-session-id"] = sessions.SessionId },
            Changes = changes,
            RemembersKeys = server.RemembersKeys,
        };
        command.Sign(randKey => randKey + signed + server.Secret);
        return command;
    }
}

sealed record AwaitingExportData(bool RequiresExport);

enum ExportSaveStatus
{
    Error,
    NewState,
    Overwritten,
}
