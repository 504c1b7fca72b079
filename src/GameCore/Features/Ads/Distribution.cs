using System.Text.Json.Nodes;

namespace Vendral.GameCore.Features.Ads;

public enum AdKind
{
    /// <summary>The player asks for it, and is paid for watching.</summary>
    Rewarded,

    /// <summary>It comes by itself, between two things that he does.</summary>
    Interstitial,

    /// <summary>A page of errands that earn credits.</summary>
    OfferWall,
}

/// <summary>Which networks serve one kind of advertisement in one country, and how much each is preferred.</summary>
public sealed class Distribution
{
    /// <summary>From here on a priority is a fixed rank, not a chance.</summary>
    public const float ForcedAdsStartPriority = 10000;

    readonly string[] adsNames;
    readonly float[] adsPriorities;
    readonly float[] adsWeightBuffer;

    /// <param name="priorities">
    /// By network; one that is left out or below 0 does not serve. Of anything but an object none does.
    /// </param>
    public Distribution(JsonNode? priorities)
    {
        adsNames = [.. Constants.All.Where(name => PriorityOf(name) >= 0)];
        adsPriorities = [.. adsNames.Select(PriorityOf)];
        adsWeightBuffer = new float[adsNames.Length];

        float PriorityOf(string name) => (float)(priorities.Get(name).AsDouble() ?? -1);
    }

    public bool IsModuleAvailable(string name) => adsNames.Contains(name);

    /// <summary>Draws the order in which the networks are asked. It is called in every frame, so it makes no garbage.</summary>
    public void PrioritizeAds(List<string> nameBuffer)
    {
        nameBuffer.Clear();
        for (var slot = 0; slot < adsNames.Length; slot++)
        {
            var priority = adsPriorities[slot];
            var weight =
                priority < ForcedAdsStartPriority && adsNames.Length > 1 ? priority * Rng.Looks.Value : priority;
            var place = slot;
            for (; place > 0 && adsWeightBuffer[place - 1] < weight; place--)
                adsWeightBuffer[place] = adsWeightBuffer[place - 1];
            adsWeightBuffer[place] = weight;
            nameBuffer.Insert(place, adsNames[slot]);
        }
    }
}

/// <summary>The networks' keys in the parameters.</summary>
public static class Constants
{
    public const string ClassicSdk = "sdk_classic";
    public const string EngineAds = "engine_ads";
    public const string SocialAds = "social_ads";
    public const string IronSrc = "ironsrc";
    public const string Google = "google";
    public const string MediationSdk = "mediation_sdk";
    public const string Huawei = "huawei";

    public static IReadOnlyList<string> All { get; } =
    [ClassicSdk, EngineAds, SocialAds, IronSrc, Google, MediationSdk, Huawei];
}
