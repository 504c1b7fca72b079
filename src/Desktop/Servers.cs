using System.Text.Json;
using Vendral.Game.Clans;
using Vendral.Game.Data;
using Vendral.GameCore;
using Vendral.GameCore.Core;
using Vendral.GameCore.Features.GameServer;
using Vendral.GameCore.Features.Localization;
using Vendral.Server;
using Vendral.Server.Clans;

namespace Vendral.Desktop;

/// <summary>Lets the game reach its servers inside the program.</summary>
static class Servers
{
    const string File = "server.db";

    public static void Open() => Network.Handler = Create();

    public static LocalServer Create(ServerSetup? setup = null) => new(setup ?? Setup(), Network.Outside());

    /// <summary>On the files and the clock of this thread's game.</summary>
    public static ServerSetup Setup()
    {
        var balance = BalanceFile.All.First(f => f.Model == typeof(ArenaConfig));
        var file = Assets.Find(BalanceFile.PathOf(balance.Name));
        var remoteFiles = Assets.List("server/files", ".json");
        var bundles = Assets.List("server/bundles").ToLookup(f => f.Key.Split('/')[^2]);
        var folder = Files.Store.Folder;
        Files.Store.MakeWay(File);
        return new(
            name => ServerSettings.Of(name).Secret,
            folder == null ? null : Path.Combine(folder, File),
            ReadLeagues
        )
        {
            ReadHasEnergy = () => !ReadArena().InfiniteEnergy,
            ReadClans = ClanRulesReader(),
            Language = () => VNGC.Features.GetFeature<LocalizationFeature>()?.CurrentLanguageCode ?? "",
            CheckWord = () => ServerSettings.CheckWordOf("referral"),
            PlainName = PlayerValidationHelper.Plain,
            IsReadOnly = Files.Store.IsReadOnly,
            StandIns = StandIns.All,
            ReadRemoteFiles = () => remoteFiles.ToDictionary(f => Path.GetFileName(f.Name), f => f.Bytes),
            ReadBundle = name => bundles[name].ToDictionary(f => Path.GetFileName(f.Name), f => f.Bytes),
            GameIcons = Assets.List("server/games", ".png").ToDictionary(f => Path.GetFileName(f.Name), f => f.Path),
            Clock = Device.Clock,
            Failed = fault => Log.Error(nameof(LocalServer), fault),
        };

        ArenaConfig ReadArena() => (ArenaConfig)balance.Parse(file?.Text ?? "");

        IReadOnlyList<League> ReadLeagues() =>
            [.. ReadArena().LeaguesData.Select(l => new League(l.Points, l.WinPoints, l.LosePoints))];
    }

    /// <summary>The files are looked for now, and read by whichever thread first needs them.</summary>
    public static Func<ClanRules> ClanRulesReader()
    {
        var rules = Assets.Find("server/clans", ".json").Needed();
        var scripts = Assets.List("server/troupe", ".json").ToList();
        var balance = BalanceFile.All.First(f => f.Model == typeof(CardsConfig));
        var file = Assets.Find(BalanceFile.PathOf(balance.Name)).Needed();
        return () =>
        {
            var cards = ((CardsConfig)balance.Parse(file.Text)).Cards;
            return ClanRules.Read(
                rules.Text,
                scripts.ToDictionary(f => Path.GetFileNameWithoutExtension(f.Path), f => f.Text),
                name => FindCard(cards, name)
            );
        };
    }

    static Wish FindCard(List<CardsData> cards, string name)
    {
        var place = cards.FindIndex(card => card.Key == CardKeys.Parse(name));
        return place >= 0 && cards[place].Rarity is var rarity && ClanCards.AmountAsked(rarity) is > 0 and var amount
            ? new((int)rarity, place + 1, amount)
            : throw new JsonException($"nobody can ask for a card \"{name}\"");
    }
}
