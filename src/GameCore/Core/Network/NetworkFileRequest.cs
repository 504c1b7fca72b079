namespace Vendral.GameCore.Core;

/// <summary>Downloads into a temporary file among the player's files, whose path the success callback gets.</summary>
/// <param name="fileNameTemplate">Takes the number of the download at "{0}".</param>
public class NetworkFileRequest(string fileNameTemplate, string url, Block<string>? onSuccess, FailBlock? onFail)
    : NetworkRequest(url, null, onFail)
{
    int tempFileNumber;
    string tempFileName = "";

    protected override HttpRequestMessage Prepare()
    {
        tempFileName = $"{DefaultPaths.TemporaryDirectory}/{string.Format(fileNameTemplate, ++tempFileNumber)}";
        Files.Delete(tempFileName);
        PrepareFinished(tempFileName);
        return To(HttpMethod.Get, Url);
    }

    protected override void Receive(byte[] body)
    {
        Files.Write(tempFileName, body);
        DownloadFinished(body.Length);
        Succeed(onSuccess, tempFileName);
    }

    protected virtual void PrepareFinished(string filename) { }

    protected virtual void DownloadFinished(int size) { }
}
