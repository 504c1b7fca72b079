using System.Text.Json;
using System.Text.Json.Nodes;
using Vendral.Game.Data;
using Vendral.Game.Meta.Rewards;
using Vendral.GameCore.Features;

namespace Vendral.Game.Checks;

/// <summary>
/// Looks over all that is given or sold, in whichever file it stands. Rewards of the balance files come here by
/// themselves; a file elsewhere joins through <see cref="BalanceCheck.Add"/>.
/// </summary>
/// <param name="balance">The models of the balance files, by their type.</param>
/// <param name="text">Gives the text of a file by its path, be it shipped or sent; empty where there is none.</param>
public sealed class GoodsCheck(
    IReadOnlyDictionary<Type, object> balance,
    Func<string, string> text,
    Action<Fault> report
) : Goods
{
    readonly Dictionary<int, string> itemPaths = [];

    public string Text(string path) => text(path);

    /// <summary>The record in a file of parameters. Values of the wrong kind are told by the check of the features.</summary>
    public T ReadParams<T>(string fileName)
        where T : class, new() => RemoteParameters.Read<T>(fileName, text($"params/{fileName}"), _ => { });

    /// <summary>Everything that is sold takes its id from one range, since a purchase is delivered by its id alone.</summary>
    public void Item(string path, int id)
    {
        if (!itemPaths.TryAdd(id, path))
            report(new(path, LineOf(path, $"\"id\":{id},"), $"the id {id} stands twice, first in {itemPaths[id]}"));
    }

    /// <param name="json">One reward or an array of them, as the granter takes it.</param>
    public void Reward(string path, JsonNode? json)
    {
        try
        {
            foreach (var why in Granter.Parse(json).Select(WhyNot).OfType<string>())
                Report(why);
        }
        catch (JsonException e)
        {
            Report(e.Message);
        }

        void Report(string why) => report(new(path, LineOf(path, json?.ToJsonString() ?? "null"), why));
    }

    /// <param name="near">A piece of the file's JSON, which gives the line.</param>
    public void Report(string path, string near, string text) => report(new(path, LineOf(path, near), text));

    /// <summary>
    /// Tells only authors. What merely leaves something out may be meant so in a file from a server, which is taken then.
    /// </summary>
    public void ReportSlip(string path, string near, string text)
    {
        if (Check.Running)
            Report(path, near, text);
    }

    /// <summary>Null for a reward that can be granted.</summary>
    string? WhyNot(BaseReward? reward) =>
        reward == null ? "a reward of an unknown kind"
        : !Exists(reward) ? $"a {reward.GetType().Name} of what there is not"
        : Amount(reward) < 0 ? "a reward of less than nothing"
        : null;

    static double Amount(BaseReward reward) =>
        reward switch
        {
            CurrencyReward money => money.Amount,
            SoftCurrencyReward gold => gold.Amount,
            HeroReward hero => hero.CardsAmount,
            BuildingReward tower => tower.CardsAmount,
            RandomCardReward card => card.CardsAmount,
            PropertyUpgradeReward upgrade => upgrade.UpgradeCount,
            BattleSpeedReward speed => speed.Amount,
            BattlePassExperienceReward points => points.Amount,
            _ => 0,
        };

    /// <summary>Where a piece of JSON first begins, however the file is spaced; 0 where it is not found.</summary>
    int LineOf(string path, string json)
    {
        var dense = string.Concat(text(path).Where(c => c == '\n' || !char.IsWhiteSpace(c)));
        var place = dense.Replace("\n", "").IndexOf(json.Replace(" ", ""), StringComparison.Ordinal);
        return place < 0 ? 0 : dense.Split('\n').TakeWhile(line => (place -= line.Length) >= 0).Count() + 1;
    }

    public override T Get<T>() => (T)balance[typeof(T)];
}
