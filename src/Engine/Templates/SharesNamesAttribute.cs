namespace Vendral.Engine;

/// <summary>Marks a frame round what others put into it: the names below it stay in sight of the component above.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SharesNamesAttribute : Attribute;
