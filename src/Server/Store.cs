using Microsoft.Data.Sqlite;

namespace Vendral.Server;

/// <summary>
/// Tables, columns or rows that a store gets once. All subjects count together, from 1 and without a gap. A step that
/// was shipped never changes, for the players' files have it behind them.
/// </summary>
sealed record Step(int Number, Action Run);

/// <summary>What the servers know, in one file. It is opened and brought up to date when somebody first asks.</summary>
/// <param name="file">Null keeps it in memory.</param>
/// <param name="isReadOnly">Goes on in memory from what the file holds.</param>
sealed class Store(string? file, bool isReadOnly = false) : IDisposable
{
    // what SQLite calls CORRUPT and NOTADB
    static readonly int[] damage = [11, 26];

    /// <summary>By their text. To prepare a statement costs several times as much as to run it.</summary>
    readonly Dictionary<string, SqliteCommand> prepared = [];
    Step[] steps = [];
    SqliteConnection? connection;
    SqliteTransaction? transaction;
    bool isDisposed;

    public void Know(IEnumerable<Step> all)
    {
        steps = [.. all.OrderBy(step => step.Number)];
        var numbers = steps.Select(step => step.Number);
        if (!numbers.SequenceEqual(Enumerable.Range(1, steps.Length)))
            throw new InvalidOperationException(
                $"The store's steps must count from 1, each number once, but they are {string.Join(", ", numbers)}."
            );
    }

    /// <summary>Keeps all that the work writes, or nothing of it when it throws.</summary>
    public T AllOrNothing<T>(Func<T> work)
    {
        try
        {
            var result = work();
            transaction?.Commit();
            return result;
        }
        finally
        {
            transaction?.Dispose();
            transaction = null;
        }
    }

    /// <param name="values">Stand in place of $1, $2, …</param>
    public List<T> Read<T>(string sql, Func<SqliteDataReader, T> read, params object?[] values)
    {
        using var reader = Command(sql, values).ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    /// <summary>Of a statement that answers just one.</summary>
    public long Number(string sql, params object?[] values) => Read(sql, row => row.GetInt64(0), values).Single();

    /// <summary>Answers how many rows it changed.</summary>
    public int Write(string sql, params object?[] values) => Command(sql, values).ExecuteNonQuery();

    public void Dispose()
    {
        isDisposed = true;
        connection?.Dispose();
    }

    /// <summary>The transaction begins with the first statement, so a command that needs no store does without.</summary>
    SqliteCommand Command(string sql, object?[] values)
    {
        ObjectDisposedException.ThrowIf(isDisposed, this);
        if (transaction == null && connection != null && !isReadOnly && file != null && !File.Exists(file))
            PutBack(connection, file);
        var open = connection ?? Open();
        transaction ??= open.BeginTransaction();
        if (!prepared.TryGetValue(sql, out var command))
            prepared[sql] = command = new(sql, open);
        command.Transaction = transaction;
        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i] ?? DBNull.Value);
        return command;
    }

    /// <summary>A damaged file is put aside, and the servers begin anew.</summary>
    SqliteConnection Open()
    {
        try
        {
            return Connect(file);
        }
        catch (SqliteException e) when (file != null && damage.Contains(e.SqliteErrorCode))
        {
            if (isReadOnly)
                return Connect(null);
            File.Move(file, $"{file}.damaged", overwrite: true);
            return Connect(file);
        }
    }

    SqliteConnection Connect(string? path)
    {
        connection = To(isReadOnly ? null : path, SqliteOpenMode.ReadWriteCreate);
        try
        {
            if (path != null && !isReadOnly)
                CreatePrivately(path);
            connection.Open();
            if (isReadOnly && File.Exists(path))
            {
                using var original = To(path, SqliteOpenMode.ReadOnly);
                original.Open();
                original.BackupDatabase(connection);
            }
            CatchUp();
            return connection;
        }
        catch
        {
            connection.Dispose();
            connection = null;
            prepared.Clear();
            throw;
        }
    }

    /// <summary>Somebody has emptied the folder of the running game. What the file held can still be read.</summary>
    void PutBack(SqliteConnection vanished, string path)
    {
        CreatePrivately(path);
        connection = To(path, SqliteOpenMode.ReadWrite);
        connection.Open();
        vanished.BackupDatabase(connection);
        vanished.Dispose();
        prepared.Clear();
    }

    void CatchUp()
    {
        foreach (var step in steps.Skip((int)AllOrNothing(LastStep)))
            AllOrNothing(() =>
            {
                step.Run();
                return Write($"pragma user_version = {step.Number}");
            });
    }

    /// <summary>The first files were not numbered; they have the tables of the first step.</summary>
    long LastStep() => Math.Max(Number("pragma user_version"), Number("select count(*) > 0 from sqlite_master"));

    static SqliteConnection To(string? path, SqliteOpenMode mode) =>
        new(
            new SqliteConnectionStringBuilder
            {
                DataSource = path ?? ":memory:",
                Mode = mode,
                Pooling = false,
            }.ToString()
        );

    /// <summary>It holds the players' keys, and SQLite would let every user of the computer read it.</summary>
    static void CreatePrivately(string path)
    {
        if (OperatingSystem.IsWindows() || File.Exists(path))
            return;
        const UnixFileMode Own = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(Path.GetDirectoryName(path)!, Own | UnixFileMode.UserExecute);
        File.Open(
                path,
                new FileStreamOptions
                {
                    Mode = FileMode.OpenOrCreate,
                    Access = FileAccess.Write,
                    UnixCreateMode = Own,
                }
            )
            .Dispose();
    }
}
