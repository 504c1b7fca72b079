/*
 * Hands 1 to the base controller and adds nothing else.
 */
using Vendral.GameCore.UI.Lists;

namespace Vendral.Toolkit.Lists;

public sealed class SimpleVerticalInfiniteController() : SimpleInfiniteController(1);
