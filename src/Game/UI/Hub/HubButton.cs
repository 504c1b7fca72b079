using R3;
using Vendral.Game.Meta;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Hub;

/// <summary>Leads to another page, and tells how much waits there.</summary>
public sealed class HubButton : UIButton
{
    readonly Sprite? picture;
    readonly Image icon = null!;
    readonly Counter counter = null!;
    readonly Node lockIcon = null!;
    readonly Style pale = null!;

    /// <summary>While something waits.</summary>
    readonly Style bright = null!;

    /// <param name="update">Tells that the number may have changed.</param>
    /// <param name="unlock">Tells that the player may enter from now on.</param>
    public void Init(
        CompositeDisposable disp,
        ICountable? countable = null,
        Observable<Unit>? update = null,
        Observable<Unit>? unlock = null,
        bool isLocked = false
    )
    {
        icon.Sprite = picture;
        counter.Init(countable, update, disp);
        SetLocked(isLocked);
        counter.Count.Subscribe(_ => Show()).AddTo(disp);
        unlock?.Subscribe(_ => SetLocked(false)).AddTo(disp);
    }

    public void UpdateView() => counter.Updated();

    void SetLocked(bool value)
    {
        Interactable = !value;
        (icon.Node.Active, lockIcon.Active) = (!value, value);
        Show();
    }

    void Show()
    {
        var isWaiting = Interactable && counter.Count.Value > 0;
        counter.SetVisible(isWaiting);
        Node.Need<Panel>().Style = isWaiting ? bright : pale;
    }
}
