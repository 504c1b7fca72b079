using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Alerts;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.GameCore.Features.BattlePass.Views;

/// <summary>The stages of a pass on a track: free rewards above the line, paid ones below.</summary>
public sealed class StagesSpawnController : PassView
{
    const float FirstFillTime = 1;
    const float WaveStep = .09f;

    readonly StageTrack track = null!;

    /// <summary>Hangs on the stud of the stage being worked on.</summary>
    readonly Button skipButton = null!;

    /// <summary>Covers the number of a completed stage.</summary>
    readonly Node markTemplate = null!;
    readonly List<Node> marks = [];
    readonly List<StageElementController> cards = [];
    bool areLocksDown;
    int shownLevel;
    float risen;

    /// <summary>A paid card was tapped that gives nothing now.</summary>
    public event Action? OnFailToTakePaidReward;

    /// <summary>Lets a reward fly that was granted without a tap on its card.</summary>
    public void ShowTaken(BattlePassLevelInfo info) => cards.Find(card => card.LevelInfo == info)?.Fly();

    protected override void SetUp()
    {
        (areLocksDown, shownLevel) = (Pass.Purchased, Pass.Level);
        track.Fill(Pass.StageCount);
        foreach (var (index, stage) in track.Stages.Index())
        {
            AddCard(stage.Upper, new(IsPaid: false, index + 1));
            AddCard(stage.Lower.Needed(), new(IsPaid: true, index + 1));
            marks.Add(markTemplate.Copy(stage.Stud));
            // under the stud's glare
            marks[^1].Index--;
        }
        skipButton.Clicked += () => VNGC.Features.Alerts().AddAlert(new StageSkipAlert(Pass));
        track.ScrollTo((Pass.GetWaitingRewards().FirstOrDefault()?.Level ?? Pass.Level) - 1, atOnce: true);
        Tween.To(this, () => risen, Fill, 1, FirstFillTime).On(Loop.Real);
        SwellLast();
    }

    protected override void UpdateViews()
    {
        cards.ForEach(card => card.UpdateView());
        Fill(risen);
        if (Pass.Level != shownLevel)
        {
            track.ScrollTo((shownLevel = Pass.Level) - 1);
            SwellLast();
        }
        skipButton.Node.Active = Pass.IsBattlePassStarted && Pass.GetSkipPrice()?.Value > 0;
        if (skipButton.Node.Active && track.Stages[Pass.Level - 1].Stud is var stud && skipButton.Node.Parent != stud)
            skipButton.Node.MoveTo(stud);
    }

    protected override void Update()
    {
        base.Update();
        if (!areLocksDown && Pass.Purchased && !VNGC.Features.Alerts().IsHasAnyAlert)
            DropLocks();
    }

    /// <summary>The number of the stage that was completed last.</summary>
    void SwellLast() => track.Stages.ElementAtOrDefault(Pass.Level - 2)?.Swell(2);

    void AddCard(Node place, BattlePassLevelInfo info)
    {
        var card = new StageElementController(place.Need<StageCard>(), Pass, info);
        if (info.IsPaid)
            card.OnRefused += () => OnFailToTakePaidReward?.Invoke();
        cards.Add(card);
    }

    void Fill(float share)
    {
        track.Progress = Math.Min(Pass.Level - 1 + Pass.StageShare, Pass.StageCount) * (risen = share);
        foreach (var (index, mark) in marks.Index())
            mark.Active = index < (int)track.Progress;
    }

    /// <summary>In a wave from the first card in sight.</summary>
    void DropLocks()
    {
        areLocksDown = true;
        var delay = 0f;
        foreach (var card in cards.Where(card => card.LevelInfo.IsPaid))
        {
            if (card.Node.WorldRect.High.X > track.Node.WorldRect.Low.X)
                delay += WaveStep;
            Tween.Later(this, delay, card.Unlock).On(Loop.Real);
        }
    }
}
