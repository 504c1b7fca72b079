namespace Vendral.GameCore.UI.Widgets;

/// <summary>On a button that spends or gives up something without a <see cref="PriceView"/>.</summary>
public sealed class Spends : Component, ISpends;
