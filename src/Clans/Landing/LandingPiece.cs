using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.GameCore.UI.Fragments;

namespace Vendral.Clans.Landing;

/// <summary>Something that stands on the landing and opens pages over it.</summary>
public abstract class LandingPiece : Component
{
    protected static ClanCore Core => ClanCore.Current;
    protected FragmentsSystem FragmentsSystem => Node.Above<ILanding>().Needed().FragmentsSystem;
}

/// <summary>Beside a button of the landing, which may wear a count.</summary>
public abstract class Shortcut : LandingPiece
{
    readonly CountMark? mark;

    public CountMark? Mark => mark;

    /// <summary>Where there is nothing to lead to, there is no button.</summary>
    protected virtual bool IsOffered => true;
    protected virtual int Count => 0;

    /// <summary>The landing has looked at the state.</summary>
    public virtual void CheckForUpdates()
    {
        Node.Active = IsOffered;
        mark?.Show(Count);
    }

    protected abstract void OnClick();

    protected override void Created() => Node.Need<Button>().Clicked += OnClick;
}
