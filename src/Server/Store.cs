using System.Diagnostics;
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
    // as SQLite numbers its errors
    const int Misfit = 1;
    const int Busy = 5;
    const int Corrupt = 11;
    const int Constraint = 19;
    const int NoDatabase = 26;

    /// <summary>Seconds until a request gives up while another program, such as a backup, has the file.</summary>
    const int Patience = 1;

    /// <summary>For so long the next requests do not wait as well.</summary>
    static readonly TimeSpan respite = TimeSpan.FromSeconds(5);

    /// <summary>By their text. To prepare a statement costs several times as much as to run it.</summary>
    readonly Dictionary<string, SqliteCommand> prepared = [];
    Step[] steps = [];
    SqliteConnection? connection;
    SqliteTransaction? transaction;
    Stopwatch? held;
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

    /// <summary>
    /// Keeps all that the work writes, or nothing of it when it throws. Where a damaged file is at fault, the servers begin
    /// anew, and the work with them.
    /// </summary>
    public T AllOrNothing<T>(Func<T> work)
    {
        try
        {
            return Transact(work);
        }
        catch (SqliteException e) when (file != null && e.SqliteErrorCode == Busy)
        {
            held = Stopwatch.StartNew();
            throw;
        }
        catch (SqliteException e)
            when (file != null && e.SqliteErrorCode is Misfit or Corrupt or Constraint or NoDatabase)
        {
            if (IsDamage(e) || !HasItsTables())
                PutAside(file);
            return Transact(work);
        }
    }

    T Transact<T>(Func<T> work)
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
        transaction ??= Begin();
        if (!prepared.TryGetValue(sql, out var command))
            prepared[sql] = command = new(sql, connection);
        command.Transaction = transaction;
        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i] ?? DBNull.Value);
        return command;
    }

    SqliteTransaction Begin()
    {
        if (held?.Elapsed < respite)
            throw new TimeoutException($"Another program has {file}.");
        if (connection == null)
            Open(file, steps.Length);
        else if (!isReadOnly && file != null && !File.Exists(file))
            PutBack(connection, file);
        return connection!.BeginTransaction();
    }

    /// <param name="last">The step up to which it is brought; what lies behind that already stays.</param>
    void Open(string? path, int last)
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
            CatchUp(last);
        }
        catch
        {
            Close();
            throw;
        }
    }

    void Close()
    {
        connection?.Dispose();
        connection = null;
        prepared.Clear();
    }

    static bool IsDamage(SqliteException e) => e.SqliteErrorCode is Corrupt or NoDatabase;

    /// <summary>Whether the file has what its steps have made. Afterwards it is opened anew.</summary>
    bool HasItsTables()
    {
        try
        {
            Close();
            Open(file, 0);
            var (last, tables) = Transact(() => (LastStep(), Tables()));
            Close();
            Open(null, last);
            var made = Transact(Tables);
            // a newer version may have added some, but what a step is yet to make cannot be there
            return last < steps.Length ? made.SetEquals(tables) : made.IsSubsetOf(tables);
        }
        catch (SqliteException e) when (IsDamage(e))
        {
            return false;
        }
        finally
        {
            Close();
        }

        HashSet<string> Tables() =>
            [
                .. Read(
                    """
                    select name || ': ' || (select group_concat(name) from pragma_table_info(made.name))
                    from sqlite_master as made where type = 'table' and name not like 'sqlite%'
                    """,
                    row => row.GetString(0)
                ),
            ];
    }

    /// <summary>Its journal goes with it, which may still complete it.</summary>
    void PutAside(string damaged)
    {
        Close();
        if (isReadOnly)
        {
            file = null;
            return;
        }
        var name = $"{damaged}.damaged";
        for (var number = 2; File.Exists(name); number++)
            name = $"{damaged}.damaged{number}";
        File.Move(damaged, name);
        if (File.Exists($"{damaged}-journal"))
            File.Move($"{damaged}-journal", $"{name}-journal", overwrite: true);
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

    void CatchUp(int last)
    {
        foreach (var step in steps.Take(last).Skip(Transact(LastStep)))
            Transact(() =>
            {
                step.Run();
                return Write($"pragma user_version = {step.Number}");
            });
    }

    /// <summary>The first files were not numbered; they have the tables of the first step.</summary>
    int LastStep() => (int)Math.Max(Number("pragma user_version"), Number("select count(*) > 0 from sqlite_master"));

    static SqliteConnection To(string? path, SqliteOpenMode mode) =>
        new(
            new SqliteConnectionStringBuilder
            {
                DataSource = path ?? ":memory:",
                Mode = mode,
                Pooling = false,
                DefaultTimeout = Patience,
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
