using Microsoft.Data.Sqlite;

namespace Vendral.Server;

/// <summary>What the servers know, in one file. It is opened when somebody first asks.</summary>
/// <param name="file">Null keeps it in memory.</param>
sealed class Store(string? file) : IDisposable
{
    // what SQLite calls CORRUPT and NOTADB
    static readonly int[] damage = [11, 26];

    readonly List<(string Table, Action Fill)> tables = [];
    SqliteConnection? connection;

    /// <summary>A table, and what stands in it at first.</summary>
    public void Prepare(string table, Action fill) => tables.Add((table, fill));

    /// <param name="values">Stand in place of $1, $2, …</param>
    public List<T> Read<T>(string sql, Func<SqliteDataReader, T> read, params object[] values)
    {
        using var command = Command(sql, values);
        using var reader = command.ExecuteReader();
        var rows = new List<T>();
        while (reader.Read())
            rows.Add(read(reader));
        return rows;
    }

    public void Write(string sql, params object[] values)
    {
        using var command = Command(sql, values);
        command.ExecuteNonQuery();
    }

    public void Dispose() => connection?.Dispose();

    SqliteCommand Command(string sql, object[] values)
    {
        var command = (connection ?? Open()).CreateCommand();
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i]);
        return command;
    }

    /// <summary>A damaged file is put aside, and the servers begin anew.</summary>
    SqliteConnection Open()
    {
        try
        {
            return Connect();
        }
        catch (SqliteException e) when (file != null && damage.Contains(e.SqliteErrorCode))
        {
            File.Move(file, $"{file}.damaged", overwrite: true);
            return Connect();
        }
    }

    SqliteConnection Connect()
    {
        connection = new(
            new SqliteConnectionStringBuilder { DataSource = file ?? ":memory:", Pooling = false }.ToString()
        );
        try
        {
            connection.Open();
            CreateTables(connection);
            return connection;
        }
        catch
        {
            connection.Dispose();
            connection = null;
            throw;
        }
    }

    void CreateTables(SqliteConnection open)
    {
        var isNew = Read("select count(*) from sqlite_master", r => r.GetInt32(0)).Single() == 0;
        using var filling = open.BeginTransaction();
        foreach (var (table, fill) in tables)
        {
            Write(table);
            if (isNew)
                fill();
        }
        filling.Commit();
    }
}
