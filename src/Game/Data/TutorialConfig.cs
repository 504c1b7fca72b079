using Vendral.GameCore.Core;
using Vendral.GameCore.UI.Routing;

namespace Vendral.Game.Data;

/// <summary>How a new player is led through the game, episode by episode.</summary>
public sealed class TutorialConfig : BaseConfig
{
    public IReadOnlyList<TutorialEpisodeData> Episodes { get; init; } = [];

    /// <summary>
    /// Single steps beside the episodes. Each comes once, in a battle whose screen has the button of its event, for a
    /// player who has fought <see cref="TutorialStepData.Count"/> battles. Their ids stand in players' saves.
    /// </summary>
    public IReadOnlyList<TutorialStepData> Hints { get; init; } = [];
}

public enum TutorialEpisodeType
{
    Hub,
    Battle,
}

/// <summary>Its id stands in players' saves.</summary>
public sealed class TutorialEpisodeData : ScriptableEntity
{
    public TutorialEpisodeType Type { get; init; }
    public IReadOnlyList<TutorialStepData> StepDatas { get; init; } = [];
}

/// <summary>Begins with its trigger, shows a hint, and ends when its event happened.</summary>
public sealed class TutorialStepData : ScriptableEntity
{
    public TutorialTriggerKey Trigger { get; init; }

    /// <summary>How much of the trigger it takes.</summary>
    public double Count { get; init; }

    /// <summary>Of a hint: after more battles than this its subject is nothing new, and needs no words.</summary>
    public double Until { get; init; } = double.PositiveInfinity;

    /// <summary>Of a hint: it comes as soon as its subject does, also in a battle that has had its lesson.</summary>
    public bool Urgent { get; init; }
    public TutorialTriggerKey Event { get; init; }

    /// <summary>Where the hint is shown.</summary>
    public RoutKey? RoutKey { get; init; }

    /// <summary>The hint's template; empty for none. A drop's or a star's hint without one is a line beside it, which stops no battle.</summary>
    public string Asset { get; init; } = "";

    /// <summary>What the hint says.</summary>
    public LocalizeKey Text { get; init; } = new();

    /// <summary>Seconds that a step takes which only waits.</summary>
    public long DelayTime { get; init; }

    /// <summary>Who left in the middle of the episode may go on from here.</summary>
    public bool EntryPoint { get; init; }

    /// <summary>The episode counts as complete after this step, though it goes on.</summary>
    public bool MarkAsComplete { get; init; }

    /// <summary>Of a hint: it may come to a player who has fought so many battles.</summary>
    public bool IsFor(int battles) => Count <= battles && battles <= Until;
}
