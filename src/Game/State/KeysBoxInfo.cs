using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.Chronometer;

namespace Vendral.Game.State;

/// <summary>The box that fills with keys. Full, it is on sale for a while.</summary>
public sealed class KeysBoxInfo(KeysBoxConfig config) : BaseSubState
{
    const string CountKey = "ks_cnt_nw";
    const string CompleteTimeKey = "kb_cmplt_tm";
    const string FullAlertKey = "kb_sh_fll_alrt";
    const string LastChanceAlertKey = "kb_sh_lst_chnc_alrt";

    public override string Key => "kb_strg";
    public PInt Count { get; private set; }

    /// <summary>The second of play time at which the sale ends; 0 while the box fills.</summary>
    public long CompleteTime { get; private set; }

    /// <summary>That alert has been shown for this box, as with the next one.</summary>
    public bool ShowFullAlert { get; private set; }
    public bool ShowLastChanceAlert { get; private set; }

    /// <summary>Also when a newer balance has made the box smaller than what is in it. Without any room there is no box.</summary>
    public bool IsFull => config.MaxKeys > 0 && Count.Value >= config.MaxKeys;

    /// <summary>True for a box that is still filling, too.</summary>
    public bool IsTimeCompleted => TimeModule.TotalTime >= CompleteTime;

    public void Add(int value)
    {
        if (Count.Value >= config.MaxKeys)
            return;
        Count = Math.Min(Count.Value + value, config.MaxKeys);
        BeginSale();
        ShowFullAlert = false;
    }

    public void ResetBox() => (Count, CompleteTime, ShowFullAlert, ShowLastChanceAlert) = (0, 0, false, false);

    public void SetFullAlertState(bool value) => ShowFullAlert = value;

    public void SetLastChanceAlertState(bool value) => ShowLastChanceAlert = value;

    public override void ReadSaveData(JsonNode data)
    {
        Count = data.Int(CountKey);
        CompleteTime = Deadline.Within(data.Long(CompleteTimeKey), TimeModule.TotalTime, config.TimeCountdown);
        (ShowFullAlert, ShowLastChanceAlert) = (data.Bool(FullAlertKey), data.Bool(LastChanceAlertKey));
        BeginSale();
    }

    public override void CreateSaveData(JsonObject data)
    {
        (data[CountKey], data[CompleteTimeKey]) = (Count.Value, CompleteTime);
        (data[FullAlertKey], data[LastChanceAlertKey]) = (ShowFullAlert, ShowLastChanceAlert);
    }

    void BeginSale()
    {
        if (IsFull && CompleteTime == 0)
            CompleteTime = TimeModule.TotalTime + config.TimeCountdown;
    }
}
