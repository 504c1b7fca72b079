namespace Vendral.GameCore.Core;

/// <summary>A record that authors write, known by its id. Two with the same id are equal.</summary>
public abstract class ScriptableEntity : IEquatable<ScriptableEntity>
{
    const string CloneSuffix = " (Clone)";

    string id = "";
    string title = "";

    public string Id => id;
    public string Title => title;

    /// <summary>A new record with an id of its own.</summary>
    public static T Create<T>(Type type)
        where T : ScriptableEntity
    {
        var entity = (T)Activator.CreateInstance(type)!;
        entity.GenerateId(false);
        return entity;
    }

    public static T Create<T>()
        where T : ScriptableEntity => Create<T>(typeof(T));

    public void SetId(string value) => id = value;

    public void SetTitle(string value) => title = value;

    public void GenerateId(bool force)
    {
        if (id.Length > 0 && !force)
            return;
        id = GuidUtils.Generate();
        Logger.Log(GetType().Name, $"Created Scriptable Entity: {id}");
    }

    /// <summary>A copy with an id of its own, which shares all that the record refers to.</summary>
    public virtual ScriptableEntity Clone()
    {
        var copy = (ScriptableEntity)MemberwiseClone();
        copy.GenerateId(true);
        copy.title += CloneSuffix;
        return copy;
    }

    public virtual void RemoveCloneSuffix() => title = title.Replace(CloneSuffix, "");

    public bool Equals(ScriptableEntity? other) => id == other?.id;

    public override bool Equals(object? other) => Equals(other as ScriptableEntity);

    public override int GetHashCode() => id.GetHashCode();
}

/// <summary>Settings that authors write, one object of each class.</summary>
[Kind]
public abstract class BaseConfig;

public static class GuidUtils
{
    /// <summary>32 hexadecimal digits that nothing else has.</summary>
    public static string Generate() => Guid.NewGuid().ToString("N");
}
