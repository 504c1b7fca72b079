namespace Vendral.Server;

/// <summary>The body of a request.</summary>
static class RequestBody
{
    /// <returns>Its fields as an address would write them, and its files.</returns>
    public static async Task<(string Fields, Dictionary<string, byte[]> Files)> Read(
        HttpContent? body,
        CancellationToken token
    )
    {
        // the request never left the program, so a form with files still is in its parts
        if (body is not MultipartFormDataContent parts)
            return (body == null ? "" : await body.ReadAsStringAsync(token), []);
        List<string> fields = [];
        Dictionary<string, byte[]> files = [];
        foreach (var part in parts)
        {
            var name = part.Headers.ContentDisposition?.Name?.Trim('"') ?? "";
            if (part.Headers.ContentDisposition?.FileName != null)
                files[name] = await part.ReadAsByteArrayAsync(token);
            else
                fields.Add($"{Uri.EscapeDataString(name)}={Uri.EscapeDataString(await part.ReadAsStringAsync(token))}");
        }
        return (string.Join('&', fields), files);
    }
}
