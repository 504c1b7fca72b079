namespace Vendral.GameCore.Core;

/// <summary>A record that others may refer to by its id.</summary>
public abstract class ScriptableEntity : EntityBase<ScriptableEntity>
{
    protected override string Family => "Scriptable Entity";
}

/// <summary>Settings that authors write, one object of each class.</summary>
[Kind]
public abstract class BaseConfig;
