using Vendral.GameCore.Core;

namespace Vendral.GameCore.UI.Fragments;

/// <summary>A stack of pages, of which the player sees the newest. It goes out of sight with the last one.</summary>
public sealed class FragmentsController : Component
{
    const float HideDelay = .21f;

    readonly Node fragmentsRoot = null!;
    readonly List<Fragment> fragments = [];
    Tween? hiding;

    public event Block<int>? FragmentsCountChanged;

    /// <summary>The last page is gone.</summary>
    public event Block? Closed;

    public bool Showed { get; private set; }
    public int FragmentsCount => fragments.Count;
    public Fragment? CurrentFragment => fragments.LastOrDefault();

    FragmentControls Controls => Node.Need<FragmentControls>();

    /// <summary>Puts a page on top, in place of an older one of its kind.</summary>
    public void AddFragment(Fragment fragment, FragmentOptions options)
    {
        Show();
        if (options.OpaqueControls)
            Controls.SetOpaqueBackground();
        foreach (var old in fragments.FindAll(f => f.FragmentId == fragment.FragmentId))
        {
            fragments.Remove(old);
            old.Close();
        }
        CurrentFragment?.LostFocus();
        fragments.Add(fragment);
        fragment.Node.MoveTo(fragmentsRoot);
        fragment.Open(this);
        FragmentsCountChanged?.Invoke(fragments.Count);
    }

    /// <summary>False when there is none.</summary>
    public bool CloseCurrent()
    {
        if (CurrentFragment is not { } current)
            return false;
        Close(current);
        return true;
    }

    public void Close(Fragment fragment)
    {
        var wasCurrent = fragment == CurrentFragment;
        if (!fragments.Remove(fragment))
            return;
        if (wasCurrent)
            CurrentFragment?.OnFocus();
        fragment.Close();
        CountChanged();
    }

    public void CloseAll()
    {
        if (fragments.Count == 0)
            return;
        var closed = fragments.ToArray();
        fragments.Clear();
        for (var i = closed.Length - 1; i >= 0; i--)
            closed[i].Close();
        CountChanged();
    }

    /// <summary>The back button: the page may have a step of its own to go back.</summary>
    public void BackRequest()
    {
        if (CurrentFragment?.BackRequest() == false)
            CloseCurrent();
    }

    /// <summary>A page is out of sight as long as the next one lies still on it.</summary>
    protected override void LateUpdate()
    {
        for (var i = 0; i < fragments.Count; i++)
            fragments[i].SetSeen(fragments.ElementAtOrDefault(i + 1));
    }

    /// <summary>A page that closes may have opened the next one.</summary>
    void CountChanged()
    {
        FragmentsCountChanged?.Invoke(fragments.Count);
        if (fragments.Count == 0)
            Hide();
    }

    void Show()
    {
        if (Showed)
            return;
        Showed = true;
        hiding?.Stop();
        Node.Active = true;
        Controls.Show();
    }

    void Hide()
    {
        Showed = false;
        Controls.Hide();
        hiding = Tween
            .Later(
                this,
                HideDelay,
                () =>
                {
                    Node.Active = false;
                    Closed?.Invoke();
                }
            )
            .On(Loop.Real);
    }
}
