using System.Text.Json.Nodes;

namespace Vendral.GameCore.Core;

/// <summary>Reads a response into a record, a given one or its own; as the success callback of a request.</summary>
public abstract class DataConverter<T>(Block<T>? onConvert, FailBlock? onFail, T? instance = default)
{
    T? instance = instance;

    public void Convert(JsonNode data)
    {
        if (TryConvert(data) && instance != null)
            onConvert.SafeInvoke(instance);
        else
            onFail.SafeInvoke(-1, "Parse server answer error");
    }

    /// <summary>False, or an exception, when the answer is not what it should be.</summary>
    protected abstract bool Convert(ref T? instance, JsonNode data);

    bool TryConvert(JsonNode data)
    {
        try
        {
            return Convert(ref instance, data);
        }
        catch (Exception e)
        {
            Logger.Exception(e);
            return false;
        }
    }
}
