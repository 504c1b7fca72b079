namespace Vendral.Clans.Kit;

/// <summary>How much of the screen's height a keyboard covers. A computer's covers none, so only the gallery raises it.</summary>
public sealed class KeyboardUtility
{
    public static KeyboardUtility Current => Context.Current.Part<KeyboardUtility>();

    public Live<float> HeightRatio { get; } = new(0);

    /// <summary>Lifts the content clear of the keyboard, and answers by how much.</summary>
    /// <param name="coverable">The height of its foot, which may stay under the keyboard.</param>
    public static float Lift(Node content, float heightRatio, float coverable, float seconds)
    {
        var offset = Math.Max(0, content.Size.Y * heightRatio - coverable);
        Tween.Stop(content);
        content.MoveY(offset, seconds).Ease(Ease.InOutQuad).On(Loop.Real);
        return offset;
    }
}

/// <summary>While a keyboard lifts the panel, its cross gives way to a button that ends the typing.</summary>
[SharesNames]
public sealed class HeaderController : Component
{
    readonly Node closeButton = null!;
    readonly Node closeChatButton = null!;

    public void UpdateActualButton(float verticalOffset) => CloseButtonSetActive(verticalOffset <= 0);

    public void CloseButtonSetActive(bool active) => (closeButton.Active, closeChatButton.Active) = (active, !active);
}

/// <summary>The same exchange for a panel that is not lifted.</summary>
[SharesNames]
public sealed class FixedCloseKeyboardButton : Component
{
    readonly Node closeKeyboardButton = null!;
    readonly Node closeButton = null!;

    protected override void Update()
    {
        var keyboardOpened = KeyboardUtility.Current.HeightRatio.Value > 0;
        (closeKeyboardButton.Active, closeButton.Active) = (keyboardOpened, !keyboardOpened);
    }
}

/// <summary>Stays in sight at the top of lifted content.</summary>
[SharesNames]
public sealed class FloatingCloseKeyboardButton : Component
{
    readonly Node container = null!;
    readonly float appearTime = .2f;

    public void UpdatePosition(float verticalOffset)
    {
        Tween.Stop(this);
        if (verticalOffset <= 0)
        {
            container.Active = false;
            return;
        }
        container.Place = new(container.Place.X, -verticalOffset);
        Tween.Later(this, appearTime, () => container.Active = true).On(Loop.Real);
    }
}
