/*
 * Checks how the split testing module gets its values from a remote answer, from the kept last
 * answer or from the defaults, and when it reports an entry. Start plays one start of the program
 * with a new module, while Prefs lives on between calls, so the order of the calls in the test
 * matters. Outside stands in for both the remote service and the analytics and records what it
 * hears in order.
 */
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.SplitTesting;

namespace Vendral.GameCore.Tests;

public sealed class SplitTestingTests : IDisposable
{
    /// <summary>
    /// An experiment and its group are matched by the number after the prefix, so "exp_1" belongs
    /// to "grp_1".
    /// </summary>
    static readonly RemoteConfigSplitTestingConfiguration configuration = new()
    {
        ExperimentProtocol = new() { KeyPrefix = "exp_", IdParseTemplate = @"_(?<id>\d+)" },
        GroupProtocol = new() { KeyPrefix = "grp_", IdParseTemplate = @"_(?<id>\d+)" },
        Defaults = new() { ["price"] = "1" },
    };

    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public async Task The_last_answer_serves_a_start_without_one_and_an_entry_is_told_once()
    {
        // "grp_01" has the same number as "grp_1" but does not replace it, and "exp_2" has no
        // group and causes no entry.
        Dictionary<string, string> answer = new()
        {
            ["exp_1"] = "cheap",
            ["grp_1"] = "b",
            ["grp_01"] = "c",
            ["exp_2"] = "without a group",
            ["price"] = "2",
        };

        Assert.Equal("1 Default: fetch", await Start(null));
        // A new experiment leads to a second fetch before the entry is reported. The same answer
        // at the next start brings one fetch and no entry.
        Assert.Equal("2 Config: fetch, in 1, fetch, in 1, entry cheap b", await Start(answer));
        Assert.Equal("2 Config: fetch, in 1", await Start(answer));
        // The fetch fails, so the price of 2 comes from the answer kept by the start before.
        Assert.Equal("2 Config: fetch", await Start(null));
        var kept = Prefs.Get("frbs_cnfg_cch", "");
        // Only the case of letters in the first 32 characters changes, and that is enough for the
        // kept answer to be refused.
        Prefs.Set("frbs_cnfg_cch", kept[..32].ToLowerInvariant() + kept[32..]);
        Assert.Equal("1 Default: fetch", await Start(null));
        // An empty answer is a success, unlike null: the profile is updated, and the price falls
        // back to its default.
        Assert.Equal("1 Default: fetch, in 0", await Start([]));
    }

    static async Task<string> Start(Dictionary<string, string>? answer)
    {
        // One object plays both roles, so fetches and reports stand in a single list in the order
        // they happened.
        var outside = new Outside(answer);
        var module = new RemoteConfigSplitTestingModule(configuration, outside, outside);
        await module.Synchronize();
        module.ProcessPendingExperiments(hasSubscription: false);
        var (value, type) = module.GetValue("price");
        return $"{value} {type}: {string.Join(", ", outside.Heard)}";
    }

    /// <summary>
    /// A null answer makes Fetch return an error result instead of throwing, as when there is no
    /// connection.
    /// </summary>
    sealed class Outside(Dictionary<string, string>? answer) : IRemoteConfigService, IAnalyticsAdapter
    {
        public readonly List<string> Heard = [];

        public Task<AsyncResult<IReadOnlyDictionary<string, string>>> Fetch(long cacheExpiration)
        {
            Heard.Add("fetch");
            return Task.FromResult<AsyncResult<IReadOnlyDictionary<string, string>>>(
                answer == null ? new(-1, "offline") : new(answer)
            );
        }

        public void PostEvent(string eventName, Dictionary<string, object?> data, AdditionalProps additionalProps) =>
            Heard.Add($"entry {data["experiment_name"]} {data["group_name"]}");

        public void AddStringToUserProfile(string key, string value) => Heard.Add($"in {value}");

        /// <summary>
        /// These kinds of report are not recorded, so the expected strings do not depend on them.
        /// </summary>
        public void AddUserProfileCounter(string attributeKey, double delta) { }

        public void AddBoolToUserProfile(string key, bool value) { }

        public void AddNumberToUserProfile(string key, double number) { }
    }
}
