using Vendral.Clans.Core;
using Vendral.Clans.Kit;
using Vendral.Clans.Wire;

namespace Vendral.Clans.Versus;

/// <summary>One clan of the event with its stars: whatever of this its template has.</summary>
public sealed class VersusEventClanPreviewController : Component
{
    readonly EmblemView clanImage = null!;
    readonly Label? clanNameText;
    readonly Label starCountText = null!;

    /// <summary>Beside the number: what it counts.</summary>
    readonly Node? starImage;
    readonly Node? damageImage;

    /// <summary>Shown for the player's clan.</summary>
    readonly Node? selectedBGImage;

    /// <summary>Shown for one that exists no more.</summary>
    readonly Node? blockClanImage;

    /// <summary>Takes the clan's colour.</summary>
    readonly Graphic? clanColorImage;

    /// <param name="count">In place of all its stars.</param>
    /// <param name="isDamage">It is what the clan has done to the boss.</param>
    public void SetData(Clan clan, VersusEventData data, long? count = null, bool isDamage = false)
    {
        starImage?.Active = !isDamage;
        damageImage?.Active = isDamage;
        clanImage.Show(clan.Icon);
        clanNameText?.Text = clan.Title;
        starCountText.Text = ClanCore.Current.Game.AmountToPrettyString(count ?? data.GetTotal(clan));
        selectedBGImage?.Active = ClanCore.Current.State.IsUserClan(clan);
        blockClanImage?.Active = clan.IsDeleted;
        clanColorImage?.Colour = VersusEventViewConfig.Current.ColourOf(data.ClanColorIds.GetValueOrDefault(clan.Id));
    }
}

/// <summary>The clans on steps, by their places.</summary>
public sealed class VersusEventPodium : Component
{
    static readonly float[] heights = [46, 32, 20];

    /// <summary>The first clan's comes first. Each stands on a node "step".</summary>
    readonly VersusEventClanPreviewController[] clans = [];
    readonly Node[] steps = [];
    readonly Label[] positionTexts = [];

    public void SetData(VersusEvent versus, VersusEventData data)
    {
        var ranked = data.ClanList.OrderBy(clan => versus.GetPlaceByClanId(clan.Id)).ToList();
        for (var i = 0; i < clans.Length; i++)
        {
            var clan = ranked.ElementAtOrDefault(i);
            clans[i].Node.Active = steps[i].Active = clan != null;
            if (clan == null)
                continue;
            var place = Math.Max(1, versus.GetPlaceByClanId(clan.Id));
            clans[i].SetData(clan, data);
            positionTexts[i].Text = $"{place}";
            steps[i].SetSize(1, heights[Math.Min(place, heights.Length) - 1]);
        }
    }
}
