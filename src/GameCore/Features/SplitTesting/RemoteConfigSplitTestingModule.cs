/*
 * Keeps the remote values and experiments that the game reads, and replaces them when the service
 * answers. The constructor loads the kept answer, so values can be read before any fetch.
 * Synchronize fetches, and Activate makes each good answer the new Cache and queues the
 * experiments that were not in the one before. TakeWhatWorks comes after that, since it judges
 * whatever Cache then holds. ProcessPendingExperiments sends the queue to analytics later, when
 * the subscription is known.
 */
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.SplitTesting;

/// <summary>Gets the player's values and experiments from the service, and tells analytics of them.</summary>
sealed class RemoteConfigSplitTestingModule
{
    const string Tag = "Remote config";

    readonly RemoteConfigSplitTestingConfiguration configuration;
    readonly IRemoteConfigService service;
    readonly IAnalyticsAdapter? analytics;
    readonly Envelope codec;
    readonly List<SplitTestingExperiment> pendingExperiments = [];

    public RemoteConfigSplitTestingModule(
        RemoteConfigSplitTestingConfiguration configuration,
        IRemoteConfigService service,
        IAnalyticsAdapter? analytics
    )
    {
        (this.configuration, this.service, this.analytics) = (configuration, service, analytics);
        codec = new(configuration.PrefixSalt, configuration.PostfixSalt);
        Cache = RemoteConfigCache.Load(codec);
    }

    /// <summary>The last answer, be it of an earlier start.</summary>
    public RemoteConfigCache Cache { get; private set; }
    public bool IsSynchronized { get; private set; }
    public bool PendingExperimentsProcessed { get; private set; }

    /// <summary>
    /// The answer goes before the defaults. A key that the answer holds with an empty text counts
    /// as found, so its default stays hidden.
    /// </summary>
    public ConfigValue<string> GetValue(string key) =>
        Cache.Data.TryGetValue(key, out var value) ? new(value, ConfigValueType.Config)
        : configuration.Defaults.TryGetValue(key, out value) ? new(value, ConfigValueType.Default)
        : ConfigValue<string>.None;

    /// <summary>When the experiments have changed, the answer may be an old one: a fresh one is asked for, once.</summary>
    public async Task<AsyncResult> Synchronize()
    {
        if (IsSynchronized)
            return default;
        // The ids are taken before the fetch, because Activate replaces Cache. The symmetric
        // difference then leaves those that came or went: kept 3 and 5 against fetched 5 and 8
        // gives 3 and 8. A new group under the same id is no change.
        var changed = Cache.Experiments.Select(e => e.Id).ToHashSet();
        var result = await FetchConfiguration(configuration.CacheExpiration);
        changed.SymmetricExceptWith(Cache.Experiments.Select(e => e.Id));
        if (result.Success && changed.Count > 0)
        {
            Logger.Log(Tag, $"Changed experiments: {string.Join(", ", changed)}");
            result = await FetchConfiguration(0);
        }
        // The last fetch decides. If the second one fails this stays false, though Cache already
        // holds the first answer.
        IsSynchronized = result.Success;
        if (result.Success)
            Logger.Log(Tag, "Synchronized");
        else
            Logger.Warning(Tag, result.ErrorMessage);
        return result;
    }

    /// <summary>Once a start: an answer with which the game does not start makes room for the last good one.</summary>
    public void TakeWhatWorks()
    {
        var edition = WayBack.Current.Choose(Tag, Cache.Edition);
        // An empty edition leaves only the defaults, and a different one brings back the proven
        // answer. Neither is saved, so the answer kept on disk stays as it was.
        if (edition.Length == 0)
            Cache = new([], new Dictionary<string, string>());
        else if (edition != Cache.Edition)
            Cache = RemoteConfigCache.Load(codec, RemoteConfigCache.ProvenKey);
    }

    public void ProcessPendingExperiments(bool hasSubscription)
    {
        foreach (var experiment in pendingExperiments)
            analytics?.PostEvent(
                "experiment_entry",
                new()
                {
                    ["experiment_id"] = experiment.Id,
                    ["experiment_name"] = experiment.ExperimentName,
                    ["group_name"] = experiment.GroupName,
                },
                default
            );
        pendingExperiments.Clear();
        if (analytics != null)
        {
            Logger.Log(Tag, $"Sending subscription status {hasSubscription} to analytics");
            analytics.AddBoolToUserProfile("is_pro", hasSubscription);
        }
        PendingExperimentsProcessed = true;
    }

    async Task<AsyncResult> FetchConfiguration(long cacheExpiration)
    {
        try
        {
            var answer = await service.Fetch(cacheExpiration);
            if (!answer.Success)
                return new(-1, $"Sync failed because {answer.ErrorMessage}");
            Activate(new(configuration.Extract(answer.Result), answer.Result));
            return default;
        }
        catch (Exception e)
        {
            // An exception from the service or from Extract, such as a malformed id pattern,
            // becomes a failed result, and Synchronize returns it like any other.
            return new(-1, $"The fetch failed: {e.Message}");
        }
    }

    void Activate(RemoteConfigCache fetched)
    {
        // This needs the old Cache, so it comes before the replacement: with 3 and 5 there and 5
        // and 8 fetched, only 8 is queued.
        pendingExperiments.AddRange(fetched.Experiments.ExceptBy(Cache.Experiments.Select(e => e.Id), e => e.Id));
        // The outgoing answer is copied to the proven key while Cache still holds it. After the
        // next assignment it could no longer be saved from here.
        if (fetched.Edition != Cache.Edition && WayBack.Current.IsProven(Tag, Cache.Edition))
            Cache.Save(codec, RemoteConfigCache.ProvenKey);
        Cache = fetched;
        Cache.Save(codec);
        var ids = Cache.Experiments.Count > 0 ? string.Join(',', Cache.Experiments.Select(e => e.Id)) : "0";
        Logger.Log("Current experiments", ids);
        analytics?.AddStringToUserProfile("in_experiment", ids);
    }
}
