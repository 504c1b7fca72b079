namespace Vendral.Toolkit.Injection;

/// <summary>Marks an object for those who read its template; it is gone as soon as the object is created.</summary>
public sealed class MonoTag : Component
{
    protected override void Created() => Remove();
}
