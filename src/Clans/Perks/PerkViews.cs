using Vendral.Clans.Core;
using Vendral.Clans.Wire;
using Vendral.GameCore.Features.Localization;
using Vendral.GameCore.UI.Widgets;

namespace Vendral.Clans.Perks;

/// <summary>The picture of a perk. A game names the template of its own.</summary>
public abstract class PerkIconView : Component
{
    readonly SpritePackView iconImage = null!;
    readonly Node unlockedState = null!;
    readonly Node lockedState = null!;

    protected Graphic Picture => iconImage;
    protected PerkData PerkData { get; private set; } = null!;

    public void SetPerk(PerkData perkData)
    {
        PerkData = perkData;
        var icons = ClanCore.Current.Configuration.PerksConfig.PerkIcons;
        iconImage.SetSpritePack(icons.GetIconByIndexOrDefault((int)perkData.Id));
    }

    public void Show()
    {
        (unlockedState.Active, lockedState.Active) = (true, false);
        SetAvailableState();
    }

    /// <summary>As one that the clan does not have yet.</summary>
    public void ShowBlocked()
    {
        (unlockedState.Active, lockedState.Active) = (false, true);
        SetBlockedState();
    }

    protected abstract void SetAvailableState();

    protected abstract void SetBlockedState();
}

/// <summary>A perk with its level and, where the template has room for them, what it is and what it gives.</summary>
[SharesNames]
public sealed class PerkView : Component
{
    readonly Node iconViewRoot = null!;
    readonly Label levelText = null!;
    readonly Label? descriptionText;
    readonly Label? bonusText;
    PerkIconView? iconView;
    string iconTemplate = "";

    public void SetData(GamePerk gamePerk, PerkData perkData)
    {
        if (iconTemplate != perkData.IconPrefab)
        {
            iconView?.Node.Destroy();
            iconTemplate = perkData.IconPrefab;
            iconView = iconTemplate.Length > 0 ? Templates.Build<PerkIconView>(iconTemplate, iconViewRoot) : null;
        }
        iconView?.SetPerk(perkData);
        if (gamePerk.Level > 0)
            iconView?.Show();
        else
            iconView?.ShowBlocked();
        levelText.Localize("CLANS_PERKS_LEVEL_SHORT", data: $"{gamePerk.Level}");
        descriptionText?.Text = perkData.DescriptionProvider.Description;
        bonusText?.Text = perkData.LevelDataProvider.GetLevelBonus(gamePerk.Level);
    }
}

/// <summary>A picture in a frame, grey and with a word on it where the clan lacks the perk.</summary>
public sealed class PerkCrest : PerkIconView
{
    readonly Label blockedText = null!;

    protected override void SetAvailableState() => Picture.Grey = false;

    protected override void SetBlockedState()
    {
        Picture.Grey = true;
        blockedText.Localize(PerkData.BlockedIconText);
    }
}
