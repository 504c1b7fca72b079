/*
 * Offers the interface's members on the struct itself; the cast boxes the value, so a call works
 * on a copy and not on the caller's variable.
 */
namespace Vendral.Toolkit.Numbers;

public static class ProtectedVariableExtensions
{
    extension<T>(T value)
        where T : struct, IProtectedVariable
    {
        public bool IsNegative => ((IProtectedVariable)value).IsNegative;

        /// <summary>The plain number, for people.</summary>
        public string ToValueString() => ((IProtectedVariable)value).ToValueString();

        public string ToValueString(string format) => ((IProtectedVariable)value).ToValueString(format);
    }
}
