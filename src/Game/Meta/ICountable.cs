namespace Vendral.Game.Meta;

/// <summary>Has things that want the player's attention; a badge shows how many.</summary>
public interface ICountable
{
    int GetCount();
}
