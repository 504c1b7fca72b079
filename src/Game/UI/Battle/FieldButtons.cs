using R3;
using Vendral.Game.Battle.Components;
using Vendral.Game.UI.Shared;
using Vendral.GameCore.Core;

namespace Vendral.Game.UI.Battle;

/// <summary>Keeps a button over each thing of some kind on the battlefield. One is open at a time.</summary>
public abstract class FieldButtons : Component
{
    readonly FieldButton upgradePropertyPrefab = null!;
    readonly Dictionary<Entity, FieldButton> spawnedButtons = [];
    readonly Subject onOpened = new();
    Filter? things;

    public Dictionary<Entity, FieldButton>.ValueCollection Buttons => spawnedButtons.Values;

    /// <summary>One of them was opened.</summary>
    public Observable<Unit> OnOpened => onOpened;

    /// <summary>For each battle.</summary>
    /// <param name="taps">On the battlefield; each closes the open button.</param>
    public void Init(World world, Observable<Vector2> taps, CompositeDisposable disp)
    {
        ClearAllData();
        things = Find(world);
        taps.Subscribe(_ => OnSelectedChanged(null)).AddTo(disp);
    }

    /// <summary>Opens this one and closes all others.</summary>
    public void OnSelectedChanged(FieldButton? controller)
    {
        foreach (var button in spawnedButtons.Values)
            button.SetSelected(button == controller);
        if (controller != null)
            onOpened.OnNext();
    }

    /// <summary>All of them have a position.</summary>
    protected abstract Filter Find(World world);

    protected virtual bool NeedsButton(Entity thing) => true;

    protected override void Update()
    {
        if (things == null)
            return;
        foreach (var thing in things)
            if (!spawnedButtons.ContainsKey(thing) && NeedsButton(thing))
                spawnedButtons[thing] = Spawn(thing);
        foreach (var (thing, button) in spawnedButtons)
            if (!thing.Exists || thing.IsDead())
            {
                button.Node.Destroy();
                spawnedButtons.Remove(thing);
            }
    }

    FieldButton Spawn(Entity thing)
    {
        var button = upgradePropertyPrefab.Node.Copy(Node).Need<FieldButton>();
        button.Init(thing);
        button.Own(button.Button.OnClick.Subscribe(_ => Toggle(button)));
        return button;
    }

    void Toggle(FieldButton button)
    {
        if (!button.Selected)
            OnSelectedChanged(button);
        else if (!Input.IsSecondClick)
            OnSelectedChanged(null);
    }

    void ClearAllData()
    {
        foreach (var button in spawnedButtons.Values)
            button.Node.Destroy();
        spawnedButtons.Clear();
    }
}

/// <summary>The button over one thing of the battlefield, and the panel that it opens.</summary>
public abstract class FieldButton : FieldMark
{
    readonly UIButton button = null!;
    protected readonly Node container = null!;

    public UIButton Button => button;
    public Node Panel => container;
    public bool Selected => container.Active;
    protected Entity Entity { get; private set; }

    public virtual void Init(Entity entity) => (Entity, Point) = (entity, entity.Get<Position>());

    public virtual void SetSelected(bool value)
    {
        container.Active = value;
        if (value)
            Node.Index = int.MaxValue;
    }
}
