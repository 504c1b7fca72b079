using System.Formats.Nrbf;

namespace Vendral.GameCore.Features.Backend;

/// <summary>
/// The state file's form, MS-NRBF: a SaveState with a list of Saves. Reading only looks at records, so a file cannot make
/// an object of any class.
/// </summary>
static class StateRecords
{
    const string Library = "Vendral.GameCore";
    const string StateType = "TRZA.SaveState";
    const string EntryType = "TRZA.Save";
    const string ListType = $"System.Collections.Generic.List`1[[{EntryType}";
    const int MostBytes = 1 << 20;
    const int MostEntries = 256;

    public static List<StateEntry> Read(byte[] file)
    {
        if (file.Length > MostBytes)
            throw new InvalidDataException("The file is too large.");
        var state = Expect(NrbfDecoder.Decode(new MemoryStream(file)), StateType);
        var list = Expect(state.GetSerializationRecord("saves"), ListType);
        if (list.GetArrayRecord("_items") is not SZArrayRecord<SerializationRecord> { Length: <= MostEntries } items)
            throw new InvalidDataException("The entries are no list.");
        return
        [
            .. items
                .GetArray()
                .Take(list.GetInt32("_size"))
                .Select(item => Expect(item, EntryType))
                .Select(entry => new StateEntry(entry.GetString("key") ?? "", entry.GetString("data") ?? "")),
        ];
    }

    public static byte[] Write(IReadOnlyList<StateEntry> entries)
    {
        const int StateId = 1;
        const int LibraryId = 2;
        const int ListId = 3;
        const int ItemsId = 4;
        const string List = $"{ListType}, {Library}]]";
        const byte Int32 = 8;

        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var id = ItemsId;
        Put(SerializationRecordType.SerializedStreamHeader, StateId, -1, 1, 0);
        Put(SerializationRecordType.BinaryLibrary, LibraryId, Library);

        Put(SerializationRecordType.ClassWithMembersAndTypes, StateId, StateType, 1, "saves");
        Put(Member.SystemClass, List, LibraryId, SerializationRecordType.MemberReference, ListId);

        Put(SerializationRecordType.SystemClassWithMembersAndTypes, ListId, List, 3, "_items", "_size", "_version");
        Put(Member.Class, Member.Primitive, Member.Primitive, $"{EntryType}[]", LibraryId, Int32, Int32);
        Put(SerializationRecordType.MemberReference, ItemsId, entries.Count, entries.Count);

        Put(
            SerializationRecordType.BinaryArray,
            ItemsId,
            (byte)0,
            1,
            entries.Count,
            Member.Class,
            EntryType,
            LibraryId
        );
        foreach (var _ in entries)
            Put(SerializationRecordType.MemberReference, ++id);
        foreach (var (index, entry) in entries.Index())
        {
            Put(SerializationRecordType.ClassWithMembersAndTypes, ItemsId + 1 + index, EntryType, 2, "key", "data");
            Put(Member.String, Member.String, LibraryId);
            Put(SerializationRecordType.BinaryObjectString, ++id, entry.Key);
            Put(SerializationRecordType.BinaryObjectString, ++id, entry.Data);
        }
        Put(SerializationRecordType.MessageEnd);
        return stream.ToArray();

        void Put(params object[] values)
        {
            foreach (var value in values)
            {
                if (value is string text)
                    writer.Write(text);
                else if (value is int number)
                    writer.Write(number);
                else
                    writer.Write(Convert.ToByte(value));
            }
        }
    }

    static ClassRecord Expect(SerializationRecord? record, string type) =>
        record is ClassRecord found && found.TypeName.FullName.StartsWith(type, StringComparison.Ordinal)
            ? found
            : throw new InvalidDataException($"{record?.TypeName.FullName} stands in place of {type}.");

    enum Member : byte
    {
        Primitive = 0,
        String = 1,
        SystemClass = 3,
        Class = 4,
    }
}
