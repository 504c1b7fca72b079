namespace Vendral.Desktop.Tours;

/// <summary>A whole battle, from the hub and back to it.</summary>
sealed class BattleTour : Tour
{
    public override Dictionary<string, Action<Visit>> Walks =>
        new()
        {
            ["battle"] = visit =>
            {
                visit.OpenHub();
                visit.EnterBattle();
                visit.Stage.Run(10);
            },
        };
}
