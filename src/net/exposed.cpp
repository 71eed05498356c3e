#include "exposed.h"
#include "engine/members/describe.h"
#include "net/byte_buffer.h"

using engine::Describe;
using engine::Takes;

void ExposeNet() {
    using Bytes = const std::vector<uint8_t>&;
    Describe<ByteBuffer>("ByteBuffer")
        .Constructor<>()
        .Constructor<std::vector<uint8_t>>()
        .Property<&ByteBuffer::Length>("Length")
        .Field<&ByteBuffer::Postion>("Postion")
        .Property<[](const ByteBuffer& self) { return self.Buffer(); }>("Buffer")
        .Method<&ByteBuffer::WriteByte>("WriteByte")
        .Method<Takes<Bytes>(&ByteBuffer::WriteBytes)>("WriteBytes")
        .Method<Takes<Bytes, int, int>(&ByteBuffer::WriteBytes)>("WriteBytes")
        .Method<&ByteBuffer::WriteBoolean>("WriteBoolean")
        .Method<&ByteBuffer::WriteShort>("WriteShort")
        .Method<&ByteBuffer::WriteUShort>("WriteUShort")
        .Method<&ByteBuffer::WriteInt>("WriteInt")
        .Method<&ByteBuffer::WriteUInt>("WriteUInt")
        .Method<Takes<int64_t>(&ByteBuffer::WriteInt64)>("WriteInt64")
        .Method<Takes<const std::string&>(&ByteBuffer::WriteInt64)>("WriteInt64")
        .Method<&ByteBuffer::WriteChar>("WriteChar")
        .Method<&ByteBuffer::WriteFloat>("WriteFloat")
        .Method<&ByteBuffer::WriteDouble>("WriteDouble")
        .Method<&ByteBuffer::WriteString>("WriteString")
        .Method<&ByteBuffer::WriteStringByUShort>("WriteStringByUShort")
        .Method<&ByteBuffer::WriteStringByByte>("WriteStringByByte")
        .Method<&ByteBuffer::ReadByte>("ReadByte")
        .Method<&ByteBuffer::ReadBoolean>("ReadBoolean")
        .Method<&ByteBuffer::ReadShort>("ReadShort")
        .Method<&ByteBuffer::ReadUShort>("ReadUShort")
        .Method<&ByteBuffer::ReadInt>("ReadInt")
        .Method<&ByteBuffer::ReadUInt>("ReadUInt")
        .Method<&ByteBuffer::ReadInt64>("ReadInt64")
        .Method<&ByteBuffer::ReadUInt64>("ReadUInt64")
        .Method<&ByteBuffer::ReadInt64ToString>("ReadInt64ToString")
        .Method<&ByteBuffer::ReadInt64ToList>("ReadInt64ToList")
        .Method<&ByteBuffer::ReadFloat>("ReadFloat")
        .Method<&ByteBuffer::ReadDouble>("ReadDouble")
        .Method<&ByteBuffer::ReadChar>("ReadChar")
        .Method<Takes<>(&ByteBuffer::ReadBytes)>("ReadBytes")
        .Method<Takes<int>(&ByteBuffer::ReadBytes)>("ReadBytes")
        .Method<Takes<>(&ByteBuffer::ReadString)>("ReadString")
        .Method<Takes<int>(&ByteBuffer::ReadString)>("ReadString")
        .Method<&ByteBuffer::ReadStringEx>("ReadStringEx")
        .Method<&ByteBuffer::ReadStringByByte>("ReadStringByByte");
}
