namespace Vendral.GameCore.Core;

/// <summary>A record that authors write, known by its id.</summary>
public interface IEntity
{
    string Id { get; }
    string Title { get; }

    void SetId(string id);
    void SetTitle(string title);

    /// <summary>Without force only one that has no id gets a new one.</summary>
    void GenerateId(bool force);

    void RemoveCloneSuffix();
}

/// <summary>Identity and copies for one family of records; two of the family with the same id are equal.</summary>
public abstract class EntityBase<TFamily> : IEntity, IEquatable<IEntity>
    where TFamily : EntityBase<TFamily>
{
    const string CloneSuffix = " (Clone)";

    string id = "";
    string title = "";

    public string Id => id;
    public string Title => title;

    /// <summary>What the log calls it.</summary>
    protected abstract string Family { get; }

    /// <summary>A new record with an id of its own.</summary>
    public static T Create<T>(Type type, params object?[] args)
        where T : TFamily
    {
        var entity = ReflectionUtils.CreateByType<T>(type, args);
        entity.GenerateId(false);
        return entity;
    }

    public static T Create<T>()
        where T : TFamily => Create<T>(typeof(T));

    public void SetId(string id) => this.id = id;

    public void SetTitle(string title) => this.title = title;

    public void GenerateId(bool force)
    {
        if (id.Length > 0 && !force)
            return;
        id = GuidUtils.Generate();
        Logger.Log(GetType().Name, $"Created {Family}: {id}");
    }

    /// <summary>A copy with an id of its own, which shares all that the record refers to.</summary>
    public virtual TFamily Clone()
    {
        var copy = (TFamily)MemberwiseClone();
        copy.GenerateId(true);
        copy.AddCloneSuffix();
        return copy;
    }

    public void AddCloneSuffix() => title += CloneSuffix;

    public virtual void RemoveCloneSuffix() => title = title.Replace(CloneSuffix, "");

    public bool Equals(IEntity? other) => id == other?.Id;

    public override bool Equals(object? other) => other is TFamily entity && id == entity.Id;

    public override int GetHashCode() => id.GetHashCode();
}

public static class GuidUtils
{
    /// <summary>32 hexadecimal digits that nothing else has.</summary>
    public static string Generate() => Guid.NewGuid().ToString("N");
}
