using Vendral.Desktop.Tours;
using Vendral.Game.Battle.Flow;
using Vendral.Game.UI.Tutorial;
using Vendral.GameCore;

namespace Vendral.Desktop.Tests.Players;

/// <summary>Does at random all that can be done to the program, without waiting for anything.</summary>
/// <param name="ledger">Opened again at each start.</param>
sealed class Monkey(Visit visit, int seed, Ledger ledger)
{
    const int LongAbsence = 100_000;

    static readonly Key[] keys = [Key.Tab, Key.Tab, Key.Enter, Key.Space, Key.Down, Key.PageUp];

    readonly Rng rng = new(seed);
    readonly List<string> deeds = [];
    readonly Dictionary<string, int> tried = [];
    readonly SentFiles files = new();
    int clockError;

    /// <summary>After a restart with a clock that was turned, the next rewards may well be due.</summary>
    int clockAtStart;

    /// <summary>What could be taken before this deed, if a reward is to end in a kill; else null.</summary>
    HashSet<string>? waiting;
    bool isRewarded;
    bool wasSentOddValues;

    /// <summary>The last things that it did, for the message of a failure.</summary>
    public string Trail => string.Join('\n', deeds.TakeLast(40));

    /// <summary>An entry that a server has spoilt is told and costs only itself, so that is none.</summary>
    public IEnumerable<string> Errors =>
        visit.Errors.Where(error => !(wasSentOddValues && error.Contains(" cannot be read: ")));

    Stage Stage => visit.Stage;
    Vector2 Anywhere => Screen.Size * new Vector2(rng.Value, rng.Value);

    public void Act()
    {
        var mindsRewards = rng.Value < .3f && clockError == clockAtStart && !Visit.Get<BattleManager>().IsBattle;
        (isRewarded, waiting) = (false, mindsRewards ? WaitingRewards.Now : null);
        var deed = rng.Range(0, 200) switch
        {
            < 110 => Click(1),
            < 132 => Click(rng.Range(2, 4)),
            < 156 => Drag(),
            < 160 => Wheel(),
            < 166 => Press(Key.Escape),
            < 178 => Press(Any(keys)),
            < 181 => ClickWithEscape(),
            < 182 => ChangeLanguage(),
            < 184 => Minimise(),
            < 185 => TurnClock(),
            < 187 => Resize(),
            < 189 => Decide(),
            < 192 => Type(),
            < 194 => FailServer(),
            < 199 => Idle(),
            _ => Restart(),
        };
        deeds.Add($"{Loop.Count} {deed} -> {visit.Router.CurrentRout.Value?.Data.Title}");
        if (visit.HasQuit)
            deeds.Add(Restart());
        Run(Any([0, 0, .05f, .2f, .5f, 1]));
        if (isRewarded)
            KillWithReward();
    }

    /// <summary>Ends early with the frame of a reward after which the game is to be killed.</summary>
    void Run(float seconds)
    {
        for (var frames = MathF.Round(seconds / Loop.Step); frames > 0 && !isRewarded; frames--)
        {
            Loop.Frame();
            isRewarded = waiting != null && ledger.HasJustPaid;
        }
    }

    /// <summary>What he has after that, he cannot take again.</summary>
    void KillWithReward()
    {
        var taken = waiting.Needed().Except(WaitingRewards.Now).ToList();
        // before the save is written
        var meanwhile = rng.Range(0, 4) switch
        {
            0 => ChangeLanguage(),
            1 => Press(Key.Escape),
            _ => "",
        };
        visit.Restart(TimeSpan.FromSeconds(1), isKilled: true, ledger.Open);
        visit.WaitForGame();
        deeds.Add($"{meanwhile} kill with {string.Join(", ", taken)}, which {(ledger.HasLost ? "is lost" : "he has")}");
        if (!ledger.HasLost && taken.Intersect(WaitingRewards.Now).ToList() is { Count: > 0 } again)
            throw new InvalidOperationException($"He could take again: {string.Join(", ", again)}");
    }

    string Click(int times)
    {
        var (name, place) = Target();
        for (var i = 0; i < times; i++)
        {
            Input.Feed(new InputEvent.Pressed(place));
            Input.Feed(new InputEvent.Released(place));
            Run(Any([0, Loop.Step, .1f]));
        }
        return $"click {name} x{times}";
    }

    string ClickWithEscape()
    {
        var (name, place) = Target();
        Input.Feed(new InputEvent.Pressed(place));
        Input.Feed(new InputEvent.Released(place));
        return $"click {name} and {Press(Key.Escape)}";
    }

    /// <summary>Now and then something else happens before it lets go.</summary>
    string Drag()
    {
        var ((name, from), to) = (Target(), Anywhere);
        Input.Feed(new InputEvent.Pressed(from));
        Loop.Frame();
        Input.Feed(new InputEvent.Moved(to));
        Stage.Run(Any([0, Loop.Step, .3f]));
        var meanwhile = rng.Range(0, 40) switch
        {
            < 2 => Press(Key.Escape),
            < 3 => Decide(),
            _ => "",
        };
        Input.Feed(new InputEvent.Released(to));
        return $"drag {name} to {to} {meanwhile}";
    }

    string Wheel()
    {
        Input.Feed(new InputEvent.Wheeled(Anywhere, new(0, rng.Range(-8, 8))));
        return "wheel";
    }

    string Press(Key key)
    {
        Stage.Press(key);
        return $"{key} on {Input.Focus?.Name}";
    }

    string ChangeLanguage()
    {
        VNGC.Localization.CurrentLanguageCode = Any(["en", "ru"]);
        return "language";
    }

    string Minimise()
    {
        visit.Pass(TimeSpan.FromSeconds(Any([1, 30, 1000, 30_000])));
        return "minimise";
    }

    /// <summary>In the end it is right again.</summary>
    string TurnClock()
    {
        var hours = clockError == 0 ? Any([-30, -2, 1, 50]) : -clockError;
        clockError += hours;
        visit.TurnClock(TimeSpan.FromHours(hours));
        return $"clock {hours:+0;-0} h";
    }

    string Type()
    {
        Stage.Type(Any(["Tin Tom", "a", "<b>Щ\u202E\"'; --", "\uD83C\uDFAD\uD83D", new string('W', 300)]));
        return $"type into {Input.Focus?.Name}";
    }

    string FailServer()
    {
        var fault = Any([.. Enum.GetValues<ServerFault>(), ServerFault.None, ServerFault.None]);
        visit.Server.Fail(fault, Any(["", "game", "clan", "backend", "time"]));
        return $"server {fault}";
    }

    string Resize()
    {
        Stage.Resize(rng.Range(300, 2600), rng.Range(300, 1400));
        return $"resize to {Screen.Size}";
    }

    /// <summary>A castle may fall at any moment of a fight; by itself the monkey would hardly see it.</summary>
    string Decide()
    {
        if (Loop.TimeScale == 0 || visit.Router.IsLoadingActive || Visit.Get<TutorialController>().IsActive)
            return "nothing";
        var result = Any([BattleResult.Win, BattleResult.Win, BattleResult.Defeat]);
        Visit.Get<BattleController>().SetBattleResult(result);
        return $"{result}";
    }

    string Idle()
    {
        Stage.Run(6);
        return "idle";
    }

    string Restart()
    {
        var isKilled = rng.Value < .4f;
        var seconds = Any([1, 1000, LongAbsence]);
        // who was without a server for two days has to reach one before he can go on
        if (seconds == LongAbsence)
            visit.Server.Mend();
        clockAtStart = clockError;
        var odd = rng.Value < .5f ? Any([.. files.OddOnesOf(Any([.. files.Names]))]) : null;
        if (odd != null)
            visit.Send(files.With(odd));
        wasSentOddValues |= odd != null;
        visit.Restart(TimeSpan.FromSeconds(seconds), isKilled, ledger.Open);
        visit.WaitForGame();
        return $"{(isKilled ? "kill" : "quit")} {(odd == null ? "" : $"with {odd} from the server")}";
    }

    /// <summary>Mostly something that answers, and rather what it has not tried yet.</summary>
    (string Name, Vector2 Place) Target()
    {
        var targets = Reach.All();
        if (targets.Length == 0 || rng.Value < .1f)
            return ("anywhere", Anywhere);
        var target = new[] { Any(targets), Any(targets), Any(targets) }.MinBy(t => tried.GetValueOrDefault(NameOf(t)))!;
        tried[NameOf(target)] = tried.GetValueOrDefault(NameOf(target)) + 1;
        return (NameOf(target), target.WorldRect.Centre);

        static string NameOf(Node node) => $"{node.Parent?.Name}/{node.Name}[{node.Index}]";
    }

    T Any<T>(ReadOnlySpan<T> choices) => choices[rng.Range(0, choices.Length)];
}
