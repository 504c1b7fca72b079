using System.Text.Json.Serialization;
using Vendral.GameCore.Core;

namespace Vendral.GameCore.Features.CoreDefaults;

/// <summary>Addresses and times that a server may change.</summary>
public sealed record CoreParams
{
    [JsonPropertyName("android_app_store_link")]
    public string AppStoreLink { get; init; } = "";

    [JsonPropertyName("android_dev_store_id")]
    public string DevStoreId { get; init; } = "";
    public string PrivacyUrl { get; init; } = "";
    public string TermsUrl { get; init; } = "";
    public string PrivacyPartnersUrl { get; init; } = "";

    [JsonPropertyName("mail_support")]
    public string SupportMail { get; init; } = "";

    [JsonPropertyName("mail_support_subject")]
    public string SupportMailSubject { get; init; } = "";
    public string VkSupportLink { get; init; } = "";
    public string DiscordLink { get; init; } = "";

    [JsonPropertyName("share_url")]
    public string ShareLink { get; init; } = "";

    [JsonPropertyName("share_url_ru")]
    public string ShareLinkRu { get; init; } = "";

    /// <summary>Seconds between two saves in the cloud.</summary>
    public long CloudSaveTime { get; init; }

    [JsonPropertyName("vngames_time_to_live")]
    public long? VnGamesTimeToLive { get; init; }

    /// <summary>The older name of the same.</summary>
    [JsonPropertyName("time_between_vngames_icon_updates")]
    public long TimeBetweenIconUpdates { get; init; } = DateUtils.SecondsInWeek;

    /// <summary>Who was away for longer begins a new session.</summary>
    public long SessionOfflineTime { get; init; }

    /// <summary>Where players are asked for their consent.</summary>
    [JsonPropertyName("included_countries")]
    public string[] Countries { get; init; } = [];
}
