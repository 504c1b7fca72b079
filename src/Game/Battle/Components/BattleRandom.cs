namespace Vendral.Game.Battle.Components;

/// <summary>
/// All chance of a battle, so that the same seed and inputs give the same battle. What is only seen or heard draws from
/// <see cref="Engine.Rng.Looks"/>.
/// </summary>
public static class BattleRandom
{
    public static Rng Rng => Context.Current.Part<Source>().Rng;

    public static void Seed(int seed) => Context.Current.Part<Source>().Rng = new(seed);

    sealed class Source
    {
        public Rng Rng = new(Context.Current.Setup.Seed);
    }
}
