using R3;
using Vendral.Game.Meta;
using Vendral.Game.UI.Shared;

namespace Vendral.Game.UI.Hub;

/// <summary>An entry under the valance: a picture, a word or a time below it, and a badge for what waits.</summary>
public class HangingSign : UIButton
{
    readonly Sprite? picture;
    readonly Counter counter = null!;

    protected readonly Image icon = null!;
    protected readonly Label caption = null!;

    /// <param name="update">Tells that the number may have changed.</param>
    public void Init(CompositeDisposable disp, ICountable? countable = null, Observable<Unit>? update = null)
    {
        icon.Sprite = picture ?? icon.Sprite;
        counter.Init(countable, update, disp);
        counter.Count.Subscribe(count => counter.SetVisible(count > 0)).AddTo(disp);
    }
}
