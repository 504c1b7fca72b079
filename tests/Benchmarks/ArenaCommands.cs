/*
 * Measures how much processor time a local server spends on each arena command and reports the
 * medians against a limit. Run creates one player through the server, fills the same database file
 * with a crowd, then sends the whole list of commands once per round. The nested Cost moves the
 * shared clock, signs the request and reads the processor time around Send. Server and requests
 * must share the same secret, and time passes for the server only when Cost moves the clock.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Vendral.Server;

namespace Vendral.Benchmarks;

/// <summary>The processor time of each command of the arena, on a file with 10,000 players and with energy on.</summary>
sealed class ArenaCommands : IMeasurement
{
    const int Crowd = 10_000;
    const int Rounds = 60;
    const double Aim = 10;

    /// <summary>
    /// In ascending order. The last equals the modulus in AddCrowd, whose points therefore run from
    /// 0 to 6199.
    /// </summary>
    static readonly int[] ends = [150, 400, 750, 1200, 1750, 2400, 3150, 4000, 5000, 6200];
    /// <summary>
    /// Sent in this order in every round. The pair of command and fields is the key of the costs,
    /// so the two finishes are reported apart, and an exact duplicate would make ToDictionary
    /// throw.
    /// </summary>
    static readonly (string Command, string Fields)[] commands =
    [
        ("player/activate-leagues", "score=5000"),
        ("player/get-league", ""),
        ("pvp-arena/info", ""),
        ("pvp-arena/start", ""),
        ("pvp-arena/roll", ""),
        ("pvp-arena/finish", "enemy_id=7&result=0"),
        ("pvp-arena/finish", "result=5100"),
        ("pvp-arena/buy-energy", "energy_count=5&buy_type=2"),
        ("pvp-arena/take-reward", ""),
    ];

    readonly string secret = RandomNumberGenerator.GetHexString(16);
    readonly MovedClock clock = new();

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory();
        var file = Path.Combine(folder.FullName, "server.db");
        var setup = new ServerSetup(_ => secret, file, () => [.. ends.Select(end => new League(end, 30, 20))])
        {
            ReadHasEnergy = () => true,
            Clock = clock,
            Failed = fault => report.Fail($"{fault}"),
        };
        using (var server = new HttpMessageInvoker(new LocalServer(setup, new SocketsHttpHandler())))
        {
            // This goes before AddCrowd, whose script inserts into the players table but does not
            // create it. The player has no id or key yet, so only the secret is signed.
            var player = Send(server, "player/create", "", signed: "");
            AddCrowd(file);
            var (id, key) = ($"{player["player_id"]}", $"{player["privk"]}");
            var costs = commands.ToDictionary(command => command, _ => new List<double>());
            List<double> afterWeek = [];
            for (var round = 0; round < Rounds; round++)
            {
                // Kept out of the costs of the plain pvp-arena/info, which sees a pause of five
                // minutes instead of seven days.
                afterWeek.Add(Cost(TimeSpan.FromDays(7), "pvp-arena/info", ""));
                // the rivals have a step to catch up on before each
                foreach (var command in commands)
                    costs[command].Add(Cost(TimeSpan.FromMinutes(5), command.Command, command.Fields));
            }
            // With 60 rounds the median is ElementAt(30), the 31st smallest time.
            foreach (var ((command, fields), times) in costs)
                report.AtMost($"{command} {fields}", Median(times), Aim, "ms");
            report.AtMost("pvp-arena/info after a week", Median(afterWeek), Aim, "ms");

            double Cost(TimeSpan pause, string command, string fields)
            {
                clock.Now += pause;
                // The score is part of what is signed: "score=5000" signs id + "5000" + key, while
                // "result=5100" signs only id + key.
                var score = fields.StartsWith("score=", StringComparison.Ordinal) ? fields["score=".Length..] : "";
                var before = Environment.CpuUsage.TotalTime;
                Send(server, command, $"player_id={id}&{fields}", id + score + key);
                return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds;
            }
        }
        folder.Delete(recursive: true);
    }

    /// <summary>The time is the whole program's, so single ones hold the work of the compiler and the collector, too.</summary>
    static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);

    static void AddCrowd(string file)
    {
        using var store = new SqliteConnection($"Data Source={file};Pooling=false");
        store.Open();
        using var insert = store.CreateCommand();
        // Points are spread by n * 7 % 6200: player 1 gets 7, and player 1000 gets 7000 % 6200 =
        // 800.
        insert.CommandText = $"""
            with recursive crowd(n) as (select 1 union all select n + 1 from crowd where n < {Crowd})
            insert into players (key, nick, time, points) select hex(randomblob(16)), 'Player ' || n, 0, n * 7 % 6200 from crowd
            """;
        insert.ExecuteNonQuery();
    }

    JsonNode Send(HttpMessageInvoker server, string command, string fields, string signed)
    {
        var key = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(signed + secret)));
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://game.local/{command}?{fields}&key={key}");
        // Blocks until the answer is there, so the server's work falls between the two readings in
        // Cost.
        using var response = server.SendAsync(request, default).Result;
        var answer = JsonNode.Parse(response.Content.ReadAsStream());
        // An answer without "response" ends the measurement with the command and the whole answer
        // in the message.
        return answer?["response"] ?? throw new InvalidOperationException($"{command}: {answer}");
    }

    /// <summary>
    /// Stands still between commands; a round moves it by seven days and nine times five minutes.
    /// </summary>
    sealed class MovedClock : TimeProvider
    {
        public DateTimeOffset Now { get; set; } = DateTimeOffset.UtcNow;

        public override DateTimeOffset GetUtcNow() => Now;
    }
}
