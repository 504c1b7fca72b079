using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>A GET with its values in the address. The answer is the usual envelope.</summary>
public sealed class NetworkQueryRequest(string url, Block<JsonNode>? onSuccess, FailBlock? onFail)
    : NetworkApiRequest(url, null, onSuccess, onFail)
{
    protected override HttpRequestMessage Prepare() => GetWithValues();
}
