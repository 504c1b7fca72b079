/*
 * Tests what a saveable feature does with entries that come early, are damaged, or fail on reading
 * or writing. Purse is a small feature with two values whose hooks, Restored and Saving, throw
 * when a flag is set. The tests feed it JSON through PrepareFromSave, look at its state and take
 * the entry back from GenerateSaveData. A record that fails to restore is kept under "set_aside"
 * in that entry.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features;

namespace Vendral.GameCore.Tests;

public sealed class SaveableFeatureTests : IDisposable
{
    readonly Stage stage = new();
    readonly Purse purse = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void An_entry_that_comes_early_is_kept_until_the_feature_is_ready()
    {
        var saved = SaveJson.Write(new PurseState { Coins = 70, Owner = "Finch" })!;
        purse.PrepareFromSave(saved);

        // Before the start the feature hands back the waiting entry, so a save made this early
        // does not lose it.
        Assert.True(JsonNode.DeepEquals(saved, purse.GenerateSaveData()));
        Start();
        Assert.Equal(70, purse.Coins);
        Assert.Contains("70|Finch", purse.Log);
    }

    /// <summary>
    /// An unreadable number becomes 0, while a missing one keeps the default of 5. Damage to one
    /// value spares the other, and a malformed "set_aside" harms neither.
    /// </summary>
    [Theory]
    [InlineData("""{"cns":"1|2|3","ownr":"Finch"}""", 0, "Finch")]
    [InlineData("""{"cns":5,"ownr":"Finch"}""", 0, "Finch")]
    [InlineData("""{"ownr":"Finch"}""", 5, "Finch")]
    [InlineData("""{"ownr":{}}""", 5, "")]
    [InlineData("""{"cns":"1|2|3","ownr":7}""", 0, "")]
    [InlineData("[1]", 5, "")]
    [InlineData("""{"ownr":"Finch","set_aside":{}}""", 5, "Finch")]
    [InlineData("""{"ownr":"Finch","set_aside":{"part":"twenty"}}""", 5, "Finch")]
    public void What_is_damaged_costs_as_little_as_can_be(string entry, long coins, string owner)
    {
        Start();

        purse.PrepareFromSave(JsonNode.Parse(entry));

        Assert.Equal((coins, owner), (purse.Coins, purse.Owner));
    }

    /// <summary>Once it could not be read. What a player has lived for since counts more than what came before it.</summary>
    [Theory]
    [InlineData("this one", 0, 5)]
    [InlineData("another one", 0, 70)]
    [InlineData("another one", 90, 5)]
    public void Only_another_build_tries_a_record_again_that_was_set_aside(string build, long playedSince, long coins)
    {
        Start();
        // Restored throws, so the purse falls back to 5 coins and no owner, and the record goes
        // aside.
        purse.IsBroken = true;
        purse.PrepareFromSave(SaveJson.Write(new PurseState { Coins = 70, Owner = "Finch" }));
        Assert.Equal((5, ""), (purse.Coins, purse.Owner));
        var saved = purse.GenerateSaveData()!;
        var aside = saved["set_aside"]!;
        // In the other case the build that was written stays, so the record counts as set aside by
        // the running one.
        if (build == "another one")
            aside["build"] = build;
        aside["since"] = playedSince;

        // The record could be read now. If the coins still stand at 5, it was not tried again.
        purse.IsBroken = false;
        purse.PrepareFromSave(saved);

        Assert.Equal(coins, purse.Coins);
        // The record leaves the entry once it has been restored and is kept otherwise.
        Assert.Equal(coins == 5, purse.GenerateSaveData().Has("set_aside"));
    }

    [Fact]
    public void A_record_that_cannot_be_written_stays_as_it_was_saved_last()
    {
        Start();
        purse.PrepareFromSave(SaveJson.Write(new PurseState { Coins = 70, Owner = "Finch" }));
        // Locked after restoring, so there is an earlier record to fall back on when Saving
        // throws.
        purse.IsLocked = true;

        var saved = purse.GenerateSaveData();

        // Reading the entry back shows that it holds the values; an empty one would give 5 coins
        // and no owner.
        purse.PrepareFromSave(saved);
        Assert.Equal((70, "Finch"), (purse.Coins, purse.Owner));
    }

    void Start() => purse.Initialize(new(), new FeatureStorage(purse)).Forget();

    sealed class Purse() : SaveableFeature<PurseState>(FeatureDependencyType.Offers, "prs")
    {
        public readonly List<string> Log = [];
        public bool IsBroken;
        public bool IsLocked;

        public long Coins => State.Coins;
        public string Owner => State.Owner;

        protected override void Restored()
        {
            if (IsBroken)
                throw new InvalidOperationException("The purse has a hole.");
            // Reached when restoring succeeds, so a line here proves that the hook ran with the
            // state in place.
            Log.Add($"{Coins}|{Owner}");
        }

        protected override void Saving()
        {
            if (IsLocked)
                throw new InvalidOperationException("The purse does not open.");
        }
    }

    sealed record PurseState
    {
        /// <summary>
        /// The default differs from 0 so that tests can tell a missing number from an unreadable
        /// one.
        /// </summary>
        [JsonPropertyName("cns")]
        public PLong Coins { get; init; } = 5;

        [JsonPropertyName("ownr")]
        public string Owner { get; init; } = "";
    }
}
