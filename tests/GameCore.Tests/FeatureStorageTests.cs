/*
 * Checks how FeatureStorage starts features by their needs, repeats a failed start and reports
 * failure. Each Service logs its start and then waits until the test calls End or Break, so a test
 * decides when and how a feature answers. Start logs the outcome of a whole attempt to the same
 * list, and comparing that list shows the order. The stage runs between an answer and the check,
 * so that waiting code can go on.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Tests;

public sealed class FeatureStorageTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> log = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Features_start_as_soon_as_those_they_need_are_ready()
    {
        // No feature of type Ads is in the storage, and that need does not hold save back; the
        // need for Alerts does, although save is passed first.
        var save = new Service(
            "save",
            FeatureDependencyType.Save,
            log,
            FeatureDependencyType.Alerts,
            FeatureDependencyType.Ads
        );
        var alerts = new Service("alerts", FeatureDependencyType.Alerts, log);
        Start(new(save, alerts));

        stage.Run(.1f);
        Assert.Equal(["alerts starts"], log);
        alerts.End(true);
        stage.Run(.1f);
        save.End(true);
        stage.Run(.1f);

        Assert.Equal(["alerts starts", "save starts", "all ready"], log);
    }

    [Fact]
    public void A_second_attempt_repeats_only_what_is_not_ready_and_ignores_late_answers_of_the_first()
    {
        var quick = new Service("quick", FeatureDependencyType.Alerts, log);
        var bad = new Service("bad", FeatureDependencyType.TRZA, log);
        var slow = new Service("slow", FeatureDependencyType.Settings, log);
        var storage = new FeatureStorage(quick, bad, slow);
        Start(storage);
        stage.Run(.1f);
        quick.End(true);
        bad.End(false);
        stage.Run(.1f);
        log.Clear();

        // Quick is ready and slow still waits for its first answer, so only bad starts anew. The
        // log then holds a single outcome, that of the second attempt.
        Start(storage);
        stage.Run(.1f);
        bad.End(true);
        slow.End(true);
        stage.Run(.1f);

        Assert.Equal(["bad starts", "all ready"], log);
    }

    [Fact]
    public void A_feature_that_breaks_while_others_wait_for_it_is_a_failure_that_is_heard()
    {
        var alerts = new Service("alerts", FeatureDependencyType.Alerts, log);
        Start(new(new Service("save", FeatureDependencyType.Save, log, FeatureDependencyType.Alerts), alerts));
        stage.Run(.1f);

        alerts.Break();
        stage.Run(.1f);

        // Save never starts, since what it waits for has failed.
        Assert.Equal(["alerts starts", "failed"], log);
        Assert.Contains(stage.Errors, e => e.Contains("broken"));
    }

    [Fact]
    public void Features_that_wait_for_each_other_are_a_failure_and_not_an_endless_wait()
    {
        Start(
            new(
                new Service("a", FeatureDependencyType.Alerts, log, FeatureDependencyType.TRZA),
                new Service("b", FeatureDependencyType.TRZA, log, FeatureDependencyType.Alerts)
            )
        );

        stage.Run(.1f);

        Assert.Equal(["failed"], log);
        Assert.Contains(stage.Errors, e => e.EndsWith("[Alerts] <-> [TRZA]", StringComparison.Ordinal));
    }

    void Start(FeatureStorage storage) =>
        storage.Initialize(new()).ReportTo(() => log.Add("all ready"), (_, _) => log.Add("failed"));

    sealed class Service(
        string name,
        FeatureDependencyType type,
        List<string> log,
        params FeatureDependencyType[] needs
    ) : Feature(type, name)
    {
        TaskCompletionSource<AsyncResult> answer = new();

        public override FeatureDependencyType[] DependencyMask => needs;

        protected override async Task<AsyncResult> InitProcess(FeaturesInitOptions o, IFeatureStorage s)
        {
            log.Add($"{Name} starts");
            // A new source for each start lets End answer the latest attempt; a completed one
            // would throw on a second SetResult.
            answer = new();
            return await answer.Task;
        }

        /// <summary>
        /// The default AsyncResult counts as success.
        /// </summary>
        public void End(bool well) => answer.SetResult(well ? default : AsyncResult.Failure(-1, null));

        public void Break() => answer.SetException(new InvalidOperationException("broken"));
    }
}
