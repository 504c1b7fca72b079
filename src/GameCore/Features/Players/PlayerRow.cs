using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;

namespace Vendral.GameCore.Features.Players;

/// <summary>A player in a list: place, face, name and cups. The first three wear medals, and one's own row is gold.</summary>
public sealed class PlayerRow : Component
{
    readonly Button button = null!;
    readonly Node ownMark = null!;

    /// <summary>From the first place on.</summary>
    readonly Node[] medal = [];
    readonly Label placeText = null!;
    readonly FaceView face = null!;
    readonly Label nicknameText = null!;
    readonly Label scoreText = null!;

    public event Block<PlayerRow>? Clicked;

    public string PlayerId { get; private set; } = "";

    public void Show(IPlayerProfile player, long place, double score) => Show(player, place, $"{score:0}");

    /// <param name="place">From 1; less shows none.</param>
    /// <param name="score">As it is to be read, like "+30".</param>
    public void Show(IPlayerProfile player, long place, string score)
    {
        PlayerId = player.Id;
        ownMark.Active = player.IsLocal;
        face.Show(player.Icon);
        nicknameText.Text = player.ShownNickname;
        scoreText.Text = score;
        SetPlace(place);
    }

    public void SetPlace(long place)
    {
        placeText.Text = place > 0 ? $"{place}" : "";
        foreach (var (index, node) in medal.Index())
            node.Active = place == index + 1;
    }

    protected override void Created() => button.Clicked += () => Clicked.SafeInvoke(this);
}
